; 1.3 s, -8 dB
; Two halves that turn about each other: dark wind sinks while bright wind rises, a low gong is answered by a high one.
;        at   length dB   lo   hi  peak width flutter
i "air"  0    .4      4  2800  170 .9  .6  0
i "air"  .05  .5      4   200 3600 .9  .5  0
i "air"  .5   .7      2   500 1400 0  1.1  .3
;        at   length dB  pitch hard
i "drum" 0    .35     0    87  .4
i "gong" 0    .9     -2   116  .5
i "wood" .25  .2     -8   466  .5
i "drum" .5   .3     -3   196  .6
i "gong" .5   1.8     2   415  .7
i "room" 0    1.3   -13   .8
