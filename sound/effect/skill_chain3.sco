; 1.1 s, -7 dB
;        at   length dB  lo   hi  count early ring what
i "many"  0    .6     0 1300 3800 34 1.2 .11 "clink"
;        at   length dB  pitch hard
i "iron"  .4   .5    -3   620  .5
i "iron"  .52  .6    -1   740  .6
i "drum"  .52  .35    3   130  .4
;        at   length dB  lo   hi  peak width flutter
i "air"   .52  .4     3  200 1100 0 1.2 .2
i "room"  0   1.1   -14  .7
