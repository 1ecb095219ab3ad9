; 1.1 s, -7 dB
;        at   length dB  lo  hi  peak width flutter
i "air"   0    .1     0  300 1700 .8 .5  0
i "air"   .08  .3    12  300 1700 0 1.4  0
i "air"   .1   .9     8  110  600 .08 1.4 .4
;        at   length dB  pitch hard
i "drum"  .08  .6     4   105  .5
i "wood"  .08  .1     2   270  .5
;        at   length dB speed
i "bass"  .08  .9    -8  .9
;        at   length dB  lo   hi  count early ring what
i "many"  .12  .7    -2  250 1500 30 1.6 .06 "stone"
i "room"  0   1.1   -14  .7
