; 1.2 s, -11 dB
;        at   length dB  pitch hard
i "drum"  0    .3    -3   147  .2
i "bell"  0   1.6     0   294  .3
i "bell"  .08 1.4     0   587  .3
i "bell"  .16 1.4     0   880  .25
i "bell"  .24 1.5    -2  1175  .25
;        at   length dB  lo   hi  peak width flutter
i "air"   0   1      -2  400 2600 .4 .5 .2
i "room"  0   1.2   -10  .85
