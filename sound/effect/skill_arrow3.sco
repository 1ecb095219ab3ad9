; 0.9 s, -7 dB
;        at   length dB speed
i "koto"  0    .1    -6  .4
i "koto"  .07  .08   -8  .5
i "koto"  .13  .08   -8  .55
;        at   length dB  lo   hi  peak width flutter
i "air"   .01  .4     2  900 4200 .12 .3 0
i "air"   .08  .36    1 1100 4800 .12 .3 0
i "air"   .14  .34    1 1000 4500 .12 .3 0
i "air"   .36  .4     2  200 1200 0 1.2 .3
;        at   length dB  pitch hard
i "wood"  .36  .14    2   330  .5
i "drum"  .36  .3     2   150  .4
i "wood"  .43  .12    1   370  .5
i "wood"  .49  .12    0   300  .5
i "room"  0    .9   -16  .6
