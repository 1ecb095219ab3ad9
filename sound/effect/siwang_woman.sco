; 0.7 s, -9 dB, 3 variants
;        at   length dB  lo   hi  peak width flutter
i "air"   0    .35   -3  500 2000 .4  .7 .2
;        at   length dB  pitch hard
i "drum"  .24  .2     0   165  .25
i "drum"  .34  .15   -6   150  .15
;        at   length dB  lo   hi  peak width flutter
i "air"   .24  .35   -2  300 1100 0 1.1 .3
