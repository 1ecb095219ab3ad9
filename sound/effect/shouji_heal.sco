; 0.5 s, -22 dB
;        at   length dB  pitch hard
i "bell"  0    .5     0   880  .15
i "bell"  .07  .6    -2  1175  .15
i "room"  0    .6   -12  .7
