; 1.3 s, -7 dB
;        at   length dB  lo   hi  count early ring what
i "many"  0    .1    -8 1200 8000 90 1.5 .012 "spark"
i "many"  .26  .08  -10 1200 8000 60 1.5 .012 "spark"
;        at   length dB  lo  hi  peak width flutter
i "air"   0    .16   15  500 4500 0  1.7 0
i "air"   .26  .2    13  400 3500 0  1.7 0
i "air"   .02 1.25   16  110  400 .04 1.4 .6
;        at   length dB speed
i "bass"  .02 1.2    -8  .7
i "room"  0   1.3   -14  .85
