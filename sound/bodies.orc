; The bodies and airs from which every effect is layered. A recipe (NAME.sco) has one line a layer:
;   i "what" at length dB ...      "length" is how long it rings (to -60 dB) or blows, in seconds
sr = 44100
ksmps = 8
nchnls = 2
0dbfs = 1
seed $V * 7919
giTune = ($V == 1 ? 1 : semitone(frac($V * .618) * 2 - 1))   ; variants lie up to a semitone apart
gaL init 0
gaR init 0

; What rings: for each partial its ratio to the pitch, its level in dB, its share of the length
giWood  ftgen 0, 0, -12, -2, 1,0,1,      2.58,-7,.5,   4.36,-14,.3,  6.9,-20,.2
giBell  ftgen 0, 0, -18, -2, 1,0,1,      1.004,-5,.9,  2.01,-12,.6,  2.76,-9,.45,  5.4,-15,.25, 8.9,-22,.12
giIron  ftgen 0, 0, -30, -2, 1,-3,1,     1.47,-6,.8,   2.09,0,.75,   2.56,-4,.6,   3.39,-2,.55, 4.18,-5,.45, 5.11,-6,.4, 6.35,-8,.3, 7.8,-11,.2, 9.7,-14,.15
giCoin  ftgen 0, 0, -18, -2, 1,0,1,      1.02,-3,.8,   1.73,-5,.7,   2.33,-6,.5,   2.9,-9,.4,   3.4,-12,.3
giBlade ftgen 0, 0, -27, -2, 1,-9,.7,    1.41,-6,.8,   1.93,-3,1,    2.37,0,.9,    2.83,-2,.8,  3.49,-3,.7,  4.1,-5,.6,  4.9,-8,.5,  5.6,-10,.4
giGong  ftgen 0, 0, -45, -2, 1,0,1,      1.013,-4,1,   1.48,-4,.9,   1.93,-3,.8,   2.31,-5,.75, 2.72,-4,.7,  3.16,-6,.6, 3.61,-6,.55, 4.23,-8,.5, 4.87,-8,.45, 5.52,-10,.4, 6.4,-11,.35, 7.3,-13,.3, 8.6,-15,.25, 10.1,-18,.2
giSkin  ftgen 0, 0, -21, -2, 1,0,1,      1.59,-6,.6,   2.14,-10,.45, 2.3,-12,.4,   2.65,-14,.35, 2.92,-16,.3, 3.6,-19,.2


opcode Any, i, ii                                    ; any number between the two (random and rnd repeat themselves)
  iLo, iHi xin
  iX unirand 1
  xout iLo + iX * (iHi - iLo)
endop

; One partial and all after it. hard 0 to 1: a felt or a steel hammer; bloom: seconds until the high ones have come
opcode Partials, a, iikiiii
  iN, iTab, kBend, iPitch, iRing, iHard, iBloom xin
  iRatio tab_i iN * 3, iTab
  iLevel tab_i iN * 3 + 1, iTab
  iShare tab_i iN * 3 + 2, iTab
  iOff Any -2, 2                                  ; no two strokes meet the same spot
  iAmp = ampdb(iLevel + iOff - (1 - iHard) * 9 * log(iRatio + .001) / log(2))
  iAmp = (iPitch * iRatio > 18000 ? .00001 : iAmp)
  aEnv expon iAmp, iRing * iShare, iAmp * .001 + .0000001
  aRise linseg 0, .0006 + iBloom * (iRatio - 1) / 8, 1, 1, 1
  iPhase Any 0, 1
  aOut oscili aEnv * aRise, kBend * iPitch * iRatio, -1, iPhase
  if (iN + 1) * 3 < ftlen(iTab) then
    aMore Partials iN + 1, iTab, kBend, iPitch, iRing, iHard, iBloom
    aOut += aMore
  endif
  xout aOut
endop

opcode Out, 0, ai
  aIn, iPan xin
  aL = aIn * cos(iPan * $M_PI_2)
  aR = aIn * sin(iPan * $M_PI_2)
  gaL += aL
  gaR += aR
  outs aL, aR
endop

; A stroke: the hammer's short noise, then what rings. bend: semitones above the pitch at first, gone after bendtime
opcode Stroke, 0, iiiiiiiii
  iTab, iDb, iPitch, iRing, iHard, iKnock, iBend, iBendTime, iBloom xin
  iPitch = iPitch * giTune
  kSemi expseg 1, iBendTime, .01, 1, .01
  kBend = semitone(iBend * kSemi)
  aRing Partials 0, iTab, kBend, iPitch, iRing, iHard, iBloom
  aNoise noise 1, 0
  aNoise butterlp aNoise, 300 + 9000 * iHard * iHard
  aNoise *= expon(1, .004 + .012 * (1 - iHard), .05)
  aEnd linseg 1, p3 - .005, 1, .005, 0
  Out (aRing * .3 + aNoise * ampdb(iKnock)) * aEnd * ampdb(iDb), .5
endop

;       at length dB pitch hard
instr wood
  Stroke giWood, p4, p5, p3, p6, -12, 0, .01, 0
endin
instr bell
  Stroke giBell, p4, p5, p3, p6, -30, 0, .01, 0
endin
instr iron
  Stroke giIron, p4, p5, p3, p6, -6, 0, .01, 0
endin
instr coin
  Stroke giCoin, p4, p5 * Any(1, 1.06), p3, p6, -22, 0, .01, 0
endin
instr blade
  Stroke giBlade, p4, p5, p3, p6, -40, .4, .2, .03
endin
instr gong                                           ; the opera's great gong: falls in pitch, and opens late
  Stroke giGong, p4, p5, p3, p6, -14, 1.5, .35, .08
endin
instr drum
  Stroke giSkin, p4, p5, p3, p6, -8, 7, .06, 0
endin

; Real notes out of notes.txt. speed 1: as played; .5: an octave lower and twice as long, which makes a gong of a cymbal
;       at length dB speed
opcode Note, 0, iiii
  iBar, iGain, iDb, iSpeed xin
  aL, aR diskin2 "$NOTES", iSpeed * giTune, iBar * 4
  aEnd linseg ampdb(iDb + iGain), p3 * .5, ampdb(iDb + iGain), p3 * .5, 0
  aL *= aEnd
  aR *= aEnd
  gaL += aL
  gaR += aR
  outs aL, aR
endop
instr taiko
  Note 0, 4.6, p4, p5
endin
instr koto
  Note 1, 1, p4, p5
endin
instr swell                                          ; a cymbal backwards: loudest after 1.16 s / speed
  Note 2, 1.5, p4, p5
endin
instr cymbal                                         ; Chinese cymbal
  Note 3, 8.7, p4, p5
endin
instr bass                                           ; the orchestra's great drum
  Note 4, 2, p4, p5
endin
instr clash                                          ; a pair of cymbals
  Note 5, 3, p4, p5
endin

; Moving air: noise in a band that goes from lo to hi and back, loudest and highest at "peak" (0 to 1 of the length)
;       at length dB lo hi peak width flutter        width in parts of the band's middle; flutter 0 to 1
instr air
  iLo = p5 * giTune
  iHi = p6 * giTune
  iUp = p3 * limit(p7 * Any(.8, 1.2), .004 / p3, .98)
  kShape transeg 0, iUp, 2, 1, p3 - iUp, -3, 0
  kMid = iLo * (iHi / iLo) ^ kShape
  kFlut rspline 0, 1, 9, 28
  kAmp = kShape * (1 - p9 * limit(kFlut, 0, 1))
  aL noise 1, 0
  aR noise 1, 0
  aM = aL * .75 + aR * .25
  aR = aR * .75 + aL * .25
  aL butterbp aM, kMid, kMid * p8
  aL butterbp aL, kMid, kMid * p8 * 1.5
  aR butterbp aR, kMid, kMid * p8
  aR butterbp aR, kMid, kMid * p8 * 1.5
  kGain = interp(kAmp) * ampdb(p4) * 12 / sqrt(kMid * p8 / 10 + 10)
  aL *= a(kGain)
  aR *= a(kGain)
  gaL += aL
  gaR += aR
  outs aL, aR
endin

;       at length dB lo hi                             a rumble that neither begins nor ends, for loops
instr hum
  aL noise 1, 0
  aR noise 1, 0
  kFlut rspline .4, 1, 2, 7
  aL butterbp aL, sqrt(p5 * p6), p6 - p5
  aR butterbp aR, sqrt(p5 * p6), p6 - p5
  aL *= kFlut * ampdb(p4) * 6
  aR *= kFlut * ampdb(p4) * 6
  gaL += aL
  gaR += aR
  outs aL, aR
endin

; Many small ones, strewn over the length, pitches between lo and hi. early 1: evenly, 3: most at the start
;       at length dB lo hi count early ring what     what: "spark", "drop", "stone", "clink"
instr many
  iN = 0
  while iN < p7 do
    iWhen Any 0, 1
    iPitch Any 0, 1
    iSoft Any -14, 0
    event_i "i", p10, p3 * iWhen ^ p8, p9 * Any(1, 1.8), p4 + iSoft, p5 * (p6 / p5) ^ iPitch
    iN += 1
  od
endin
instr spark                                          ; a crack in burning wood
  aN noise 1, 0
  aN butterbp aN * expon(1, p3, .001), p5, p5 * .8
  Out aN * ampdb(p4) * 3, Any(.15, .85)
endin
instr drop                                           ; a bubble: a pure tone that rises as it closes
  kPitch expon p5, p3, p5 * 1.5
  aS oscili linseg(0, .004, 1, p3, 1) * expon(1, p3, .002), kPitch
  Out aS * ampdb(p4) * .5, Any(.15, .85)
endin
instr stone                                          ; a thud with a little grit
  aN noise 1, 0
  aN *= linseg(0, .003, 1, p3, 1) * expon(1, p3, .002)
  aN reson aN, p5, p5 * .25, 2
  Out aN * ampdb(p4) * 1.5, Any(.2, .8)
endin
instr clink
  aC Partials 0, giCoin, 1, p5, p3, .8, 0
  Out aC * ampdb(p4) * .3 * linseg(1, p3 - .004, 1, .004, 0), Any(.2, .8)
endin

; The place around all layers: one line in a recipe.   at length dB size (0 to 1)
instr room
  aL, aR reverbsc gaL, gaR, p5, 7000
  outs aL * ampdb(p4), aR * ampdb(p4)
  gaL = 0
  gaR = 0
endin
