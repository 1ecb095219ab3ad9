; 1.3 s, -7 dB
;        at   length dB  lo   hi  count early ring what
i "many"  0    .15   -1  500 6000 80 1.5 .02 "spark"
i "many"  .3   .1    -6  500 5000 40 1.5 .02 "spark"
;        at   length dB  lo  hi  peak width flutter
i "air"   0    .4    15  300 3000 0  1.7 .2
i "air"   .3   .3    10  300 2200 0  1.6 .2
i "air"   .02 1.25   14  100  480 .08 1.5 .6
;        at   length dB speed
i "bass"  .02 1.2    -8  .7
i "cymbal" 0  1.1   -16  .4
i "room"  0   1.3   -12  .8
