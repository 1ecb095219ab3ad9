; 0.8 s, -9 dB, 3 variants
;        at   length dB  pitch hard
i "wood"  0    .1     2   190  .7
i "drum"  0    .2     0   130  .5
;        at   length dB  lo   hi  count early ring what
i "many"  .02  .6     5  250 1600 34 1.6 .06 "stone"
i "many"  .1   .5    -2  900 2800 18 1.4 .02 "stone"
