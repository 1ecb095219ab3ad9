; 0.18 s, -12 dB, 3 variants
;        at   length dB  pitch hard
i "wood"  0    .09    1   270  .4
i "drum"  0    .1    -4   210  .3
;        at   length dB  lo  hi  peak width flutter
i "air"   0    .09    1  500 1500 0 .9 0
