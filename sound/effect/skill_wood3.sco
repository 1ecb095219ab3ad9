; 1.2 s, -7 dB
;        at   length dB  lo   hi  count early ring what
i "many"  0    .9    -5  220 1100 60 1.3 .07 "stone"
;        at   length dB  lo   hi  peak width flutter
i "air"   0   1.1     6 1300 4500 .2 .9 .85
i "air"   0    .9     4  150  700 .1 1.2 .5
;        at   length dB  pitch hard
i "drum"  0    .4     0   110  .35
i "wood"  0    .25    3   180  .35
i "wood"  .08  .22    2   240  .35
i "wood"  .15  .22    1   320  .35
i "wood"  .22  .22    1   430  .3
i "wood"  .3   .3     2   570  .3
i "room"  0   1.2   -14  .7
