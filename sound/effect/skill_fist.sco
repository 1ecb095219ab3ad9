; 0.6 s, -9 dB, 2 variants
;        at   length dB  lo  hi  peak width flutter
i "air"   0    .12    0  300 1500 .8 .5  0
i "air"   .09  .2    13  350 1300 0 1.2  0
i "air"   .11  .42    8  200  700 .1 1.1 .3
;        at   length dB  pitch hard
i "drum"  .09  .3    -5   150  .35
i "wood"  .09  .08   -5   310  .4
i "room"  0   .6    -16  .5
