; 0.3 s, -14 dB, 3 variants
;        at   length dB  lo   hi  peak width flutter
i "air"   0    .3     0  350 1300 .3 .3 .2
i "air"   0    .25   -9  900 2600 .5 .3 .5
;        at   length dB  lo   hi  count early ring what
i "many"  .02  .2   -14  700 1800  8 1 .02 "drop"
