; 0.9 s, -7 dB
;        at   length dB  pitch hard
i "drum"  0    .4     3   95  .4
;        at   length dB  lo   hi  peak width flutter
i "air"   0    .8     9  110  700 .05 1.3 .4
;        at   length dB  lo   hi  count early ring what
i "many"  .03  .75    0  180 1400 50 1.8 .08 "stone"
