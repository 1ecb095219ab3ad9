; 1.3 s, -7 dB
;        at   length dB speed
i "swell" 0    .3    -6  4
i "taiko" .28  .7   -14 1.3
;        at   length dB  lo   hi  peak width flutter
i "air"   0    .32    6  250 2400 .8 .7 .3
i "air"   .28 1       7  250  900 0 1.2 .4
;        at   length dB  pitch hard
i "drum"  .28  .5     0   130  .5
i "bell"  .28 1.6     2   294  .5
i "bell"  .3  1.6     1   440  .5
i "bell"  .32 1.6    -1   587  .5
i "room"  0   1.3   -10  .85
