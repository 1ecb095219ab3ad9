; 1.1 s, -7 dB
;        at   length dB  lo  hi  peak width flutter
i "air"   0    .16    4  500 4500 .6 .6  0
i "air"   .09  .09    4 4000 9000 .1 .7  0
i "air"   .22  .2     2  500 4000 .5 .6  0
i "air"   .33  .1     5 3500 9000 .1 .7  0
i "air"   .33  .6     3  150  900 0  1.2 .3
;        at   length dB  pitch hard
i "blade" .09  .6    -4  2300  .9
i "blade" .33 1.1     0  1850  .9
i "drum"  .33  .4     2   140  .4
i "room"  0   1.1   -16  .6
