; 0.8 s, -15 dB, 3 variants
;        at   length dB  lo   hi  peak width flutter
i "air"   0    .8     0  450 2600 .08 .18 .5
i "air"   .05  .7    -5  900 4200 .1  .12 .6
;        at   length dB  lo   hi  count early ring what
i "many"  .1   .5   -10 1500 4000 14 1.3 .03 "drop"
i "room"  0    .8   -10  .8
