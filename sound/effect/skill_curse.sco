; 1.1 s, -9 dB
;        at   length dB speed
i "swell" 0    .25  -12  5
;        at   length dB  pitch hard
i "gong"  .2  2     -13   117  .4
i "gong"  .2  2     -14   124  .4
;        at   length dB  lo   hi  peak width flutter
i "air"   0   1.1     6  260  620 .25 .16 .6
i "air"   .05 1       5  390  930 .3  .14 .7
i "room"  0   1.1   -10  .8
