; 1.3 s, -7 dB
;        at   length dB  lo  hi  peak width flutter
i "air"   0    .7     8  250 1600 .3 1.2 .2
i "air"   0   1.3     6  130  700 .2 1.4 .6
i "air"   .1  1.1     6  900 3200 .25 1  .8
;        at   length dB  pitch hard
i "drum"  0    .3    -2  120  .3
;        at   length dB  lo   hi  count early ring what
i "many"  .12 1.1    -6 1200 5500 110 1.2 .007 "spark"
i "room"  0   1.3   -18  .6
