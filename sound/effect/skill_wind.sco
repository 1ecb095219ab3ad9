; 1 s, -12 dB
;        at   length dB  lo   hi  peak width flutter
i "air"   0   1       0  350 1500 .25 .25 .3
i "air"   .05  .85   -4  700 3000 .35 .15 .4
i "air"   0    .9    -2  150  500 .15 .9  .3
i "room"  0   1     -16  .7
