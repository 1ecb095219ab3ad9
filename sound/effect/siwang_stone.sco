; 0.8 s, -9 dB, 3 variants
;        at   length dB  pitch hard
i "wood"  0    .12    3   190  .6
i "drum"  0    .22    4   130  .5
;        at   length dB  lo   hi  peak width flutter
i "air"   0    .5     6  200 1300 0 1.4 .5
;        at   length dB  lo   hi  count early ring what
i "many"  .02  .6    -1  250 1600 44 1.6 .06 "stone"
i "many"  .1   .5    -6  900 2800 24 1.4 .02 "stone"
