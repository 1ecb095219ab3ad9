; 0.2 s, -12 dB, 3 variants
;        at   length dB  pitch hard
i "drum"  0    .1    -6   190  .3
i "blade" 0    .16   -2  2300  .7
;        at   length dB  lo  hi  peak width flutter
i "air"   0    .12    5  500 1500 0 1.1 0
i "air"   0    .06    6 3000 6000 0 .9  0
