; 0.9 s, -9 dB, 2 variants
;        at   length dB  lo   hi  count early ring what
i "many"  0    .5   -14  260 1100 26 1.1 .05 "stone"
;        at   length dB  lo   hi  peak width flutter
i "air"   0    .8     4 1500 4200 .35 .9 .85
;        at   length dB  pitch hard
i "wood"  0    .2     0   240  .3
i "wood"  .09  .2    -1   320  .3
i "wood"  .17  .2    -2   430  .3
i "wood"  .24  .25   -1   570  .3
i "room"  0   .9    -16  .5
