; 0.6 s, -8 dB, 2 variants
;        at   length dB  lo   hi  count early ring what
i "many"  .04  .3    -2 3000 5200 14 1.2 .09 "clink"
;        at   length dB  pitch hard
i "drum"  0    .12   -2   240  .15
i "drum"  .3   .14    2   200  .15
;        at   length dB  lo   hi  peak width flutter
i "air"   0    .12   -4  400 1500 .4 .9 0
i "air"   .3   .14   -2  300 1200 0 1 0
