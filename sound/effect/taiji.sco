; 1.3 s, -7 dB
;         at   length dB speed
i "swell"  0    .3    -6  4
;         at   length dB  lo   hi  peak width flutter
i "air"    0    .32    5  250 2200 .8 .7 .3
i "air"    .28 1       7  180  900 0 1.3 .4
;         at   length dB  pitch hard
i "drum"   .28  .6     4  100  .5
i "gong"   .28 2.5    -2  147  .6
i "gong"   .3  2.5    -4  220  .5
i "bell"   .34 1.6    -3  587  .3
i "room"   0   1.3   -10  .85
