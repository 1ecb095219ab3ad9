; 1.3 s, -7 dB
;        at   length dB  lo   hi  peak width flutter
i "air"   0   1.3     4  300 1900 .2 .3 .3
i "air"   .05 1.15    0  700 4000 .3 .15 .4
i "air"   .2  1.05   -1  500 2800 .4 .12 .5
i "air"   0   1.2     6  110  500 .12 1.1 .4
;        at   length dB  pitch hard
i "drum"  .04  .4     0   110  .25
i "room"  0   1.3   -14  .8
