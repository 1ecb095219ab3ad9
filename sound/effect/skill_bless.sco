; 1 s, -14 dB
;        at   length dB  pitch hard
i "bell"  0   1.2     0   440  .25
i "bell"  .08 1.2     0   587  .25
i "bell"  .16 1.4    -1   880  .2
;        at   length dB  lo   hi  peak width flutter
i "air"   0    .7    -6  500 2200 .7 .4 .2
i "room"  0   1     -12  .8
