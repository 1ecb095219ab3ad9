; 0.25 s, -12 dB, 3 variants
;        at   length dB  lo  hi  peak width flutter
i "air"   0    .22    5  250 1300 .05 1  .4
i "air"   0    .12   -3 1500 3800 .1 .7  .3
;        at   length dB  lo   hi  count early ring what
i "many"  0    .14   -6  500 1500 10 1.5 .02 "drop"
