; 0.7 s, -9 dB
;        at   length dB  lo   hi  count early ring what
i "many"  0    .5     0 1700 3800 16 1.2 .09 "clink"
;        at   length dB  pitch hard
i "iron"  .5   .25   -6   820  .5
