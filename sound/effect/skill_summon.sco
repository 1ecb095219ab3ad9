; 1 s, -9 dB
;        at   length dB speed
i "swell" 0    .3   -10  4
;        at   length dB  lo   hi  peak width flutter
i "air"   0    .32    2  250 2000 .8 .6 .3
;        at   length dB  pitch hard
i "drum"  .28  .4    -4   110  .4
i "bell"  .28 1.2    -4   294  .4
i "bell"  .3  1.2    -4   440  .4
i "room"  0   1     -12  .8
