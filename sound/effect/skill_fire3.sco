; 1.3 s, -7 dB
;        at   length dB  lo  hi  peak width flutter
i "air"   0    .25    9  300 3500 .1 1.5 .1
i "air"   0   1.3     9   90  600 .1 1.4 .4
i "air"   .02 1.2     4  500 3000 .12 1.3 .5
;        at   length dB  pitch hard
i "drum"  0    .5     4    95  .4
;        at   length dB  lo   hi  count early ring what
i "many"  .08 1.1   -10 1200 5500 80 1.5 .007 "spark"
i "room"  0   1.3   -16  .7
