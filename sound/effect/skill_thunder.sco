; 1.2 s, -7 dB, 2 variants
;        at   length dB  lo   hi  count early ring what
i "many"  0    .12   -7  500 5000 60 1.5 .02 "spark"
;        at   length dB  lo  hi  peak width flutter
i "air"   0    .3    14  300 2500 0  1.6 .2
i "air"   .03 1.15  12   90  420 .08 1.5 .6
i "air"   .3   .85   9   80  300 .3 1.2 .7
;        at   length dB speed
i "bass"  .02 1.1   -12  .8
i "room"  0   1.2   -14  .8
