; 1.3 s, -7 dB
;        at   length dB  lo  hi  peak width flutter
i "air"   0    .7     7  350 2600 .12 1.1 .3
i "air"   .05 1.1     3  250 1200 .3  .9 .5
;        at   length dB  lo   hi  count early ring what
i "many"  0   1.1    -4  500 2600 130 1.6 .035 "drop"
i "many"  0    .5     0  220  500 12 1.5 .09 "drop"
;        at   length dB  pitch hard
i "drum"  0    .4    -2   130  .25
i "room"  0   1.3   -14  .7
