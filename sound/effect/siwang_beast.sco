; 0.8 s, -9 dB, 3 variants
;        at   length dB  lo   hi  peak width flutter
i "air"   0    .34   10  190  560 .2 .3 .9
i "air"   0    .3     3  420 1100 .2 .3 .9
;        at   length dB  pitch hard
i "drum"  .24  .35    0   100  .4
i "drum"  .38  .25   -7    90  .3
;        at   length dB  lo   hi  peak width flutter
i "air"   .24  .4     5  200  800 0 1.2 .5
