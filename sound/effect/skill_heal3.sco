; 1.3 s, -14 dB
;        at   length dB  pitch hard
i "bell"  0   1.2    -3   294  .2
i "bell"  0   1      -3   587  .2
i "bell"  .08 1      -3   880  .2
i "bell"  .16 1.1    -2  1175  .2
i "bell"  .24 1.1    -1  1480  .2
i "bell"  .34 1.2     0  1760  .2
;        at   length dB  lo  hi  peak width flutter
i "air"   0   1.2   -10 1500 6000 .3 .6 .2
i "room"  0   1.3   -10  .85
