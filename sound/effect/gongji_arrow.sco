; 0.25 s, -14 dB, 3 variants
;        at   length dB speed
i "koto"  0    .05  -10  .55
;        at   length dB  lo   hi  peak width flutter
i "air"   .005 .2     0 1200 3400 .12 .3 0
i "air"   0    .06   -2  350  900 .1  .9 0
