; 1.3 s, -7 dB
;        at   length dB  pitch hard
i "drum"  0    .6     6    90  .45
i "drum"  .16  .5     2    80  .45
;        at   length dB  lo   hi  peak width flutter
i "air"   0   1.2    14  120  800 .05 1.4 .5
;        at   length dB  lo   hi  count early ring what
i "many"  .02 1.1     1  200 1500 90 1.6 .08 "stone"
i "many"  .1  1      -5  700 2800 60 1.4 .03 "stone"
;        at   length dB speed
i "bass"  0   1.2    -8  .7
i "room"  0   1.3   -16  .7
