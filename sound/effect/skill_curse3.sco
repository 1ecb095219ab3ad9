; 1.3 s, -7 dB
;        at   length dB speed
i "swell" 0    .25   -8  5
i "cymbal" .2 1      -14 .35
;        at   length dB  pitch hard
i "gong"  .2  2.5    -5   104  .5
i "gong"  .2  2.5    -6   110  .5
i "drum"  .2   .5     2    95  .4
;        at   length dB  lo   hi  peak width flutter
i "air"   0   1.3     9  230  620 .25 .18 .6
i "air"   .05 1.2     8  350  930 .3  .16 .7
i "air"   .1  1.1     2  560 1500 .35 .12 .7
i "room"  0   1.3   -10  .85
