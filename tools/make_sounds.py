#!/usr/bin/python3
"""Makes every sound of the game by synthesis, checks them and writes the table in assets/sounds/README.md.

    tools/make_sounds.py                 all sounds
    tools/make_sounds.py coin_arrive     only these, without README.md

Needs numpy, oggenc and oggdec (Debian: python3-numpy, vorbis-tools). Each run gives the same files.

From top to bottom: building blocks, instruments, effects, then levelling, writing and checking.
A sound is an array of samples; `.5 * sound` is softer, `mix` lays sounds over each other.
Notes are F major pentatonic (F G A C D), so any two sounds fit together.
"""
import io
import re
import subprocess
import sys
import wave
import zlib
from pathlib import Path

import numpy as np

FOLDER = Path(__file__).resolve().parents[1] / 'assets/sounds'
RATE = 44100
# loudness in LUFS of the loudest 0.2 s (about what the ear sums)
GROUPS = {'quiet': -28, 'touch': -23, 'event': -19, 'big': -16}
SOUNDS = {}  # name: (function, group, loop length in seconds or None)
random = np.random.default_rng(0)  # seeded anew for each sound


def sound(group, loop=None):
    """Registers a function as a sound. Its docstring says when it plays."""
    def register(function):
        SOUNDS[function.__name__] = function, group, loop
        return function
    return register


# Building blocks

def clock(length):
    return np.arange(int(length * RATE)) / RATE


def hertz(note):
    """'A4' is 440; numbers pass through."""
    if not isinstance(note, str):
        return note
    steps = {'C': -9, 'D': -7, 'E': -5, 'F': -4, 'G': -2, 'A': 0}[note[:-1]]
    return 440 * 2 ** (int(note[-1]) - 4 + steps / 12)


def unit(samples):
    return samples / np.abs(samples).max()


def mix(*layers):
    """Layers are (start in seconds, sound)."""
    starts = [int(start * RATE) for start, _ in layers]
    total = np.zeros(max(start + len(layer) for start, (_, layer) in zip(starts, layers)))
    for start, (_, layer) in zip(starts, layers):
        total[start:start + len(layer)] += layer
    return total


def run(instrument, notes, step, **how):
    """Notes in a row: run(mallet, 'F4 A4 C5', .1)."""
    return mix(*((i * step, instrument(note, **how)) for i, note in enumerate(notes.split())))


def any_of(notes):
    return random.choice(notes.split())


def scatter(count, length, make):
    """`make()` again and again at random moments, dense and loud at first."""
    moments = length * np.sort(random.random(count)) ** 1.6
    return mix(*((at, (1 - .75 * at / length) * random.uniform(.5, 1) * make()) for at in moments))


def rise(t, length):
    return np.sin(np.pi / 2 * np.clip(t / length, 0, 1)) ** 2


def swell(samples, peak=.4):
    """Fades in up to `peak` (share of the length), then out."""
    place = np.linspace(0, 1, len(samples))
    return samples * rise(place, peak) * rise(1 - place, 1 - peak)


def hit(samples, attack=.003, fall=0):
    """Sets in at once, falls by `fall` decibels and ends softly."""
    t = np.arange(len(samples)) / RATE
    end = t[-1]
    return unit(samples * rise(t, attack) * rise(end - t, end / 2) * 10 ** (-fall / 20 * t / end))


def struck(note, length, partials, attack=.003):
    """Sines that die away; partials are (ratio to the note, level, share of the length it rings)."""
    t = clock(length)
    tone = 0
    for ratio, level, ring in partials:
        pitch = ratio * hertz(note)
        swallowed = 1 + (pitch / 3500) ** 4  # by the wool
        tone += level / swallowed * np.sin(2 * np.pi * pitch * t) * 10 ** (-2.5 * t / (length * ring))
    return hit(tone, attack)


def glide(start, end, length, bend=.3):
    """A round tone that slides from one note to another; `bend` is the share of the length it takes."""
    t = clock(length)
    low, high = hertz(start), hertz(end)
    phase = 2 * np.pi * np.cumsum(high + (low - high) * np.exp(-t / (length * bend))) / RATE
    return np.sin(phase) + .22 * np.sin(2 * phase) + .08 * np.sin(3 * phase)


def breath(length, *centres, width=1.):
    """Noise around a frequency that moves through `centres`; `width` in octaves."""
    size, hop = 1024, 256
    count = int(length * RATE) // hop + size // hop
    path = np.exp(np.interp(np.linspace(0, 1, count), np.linspace(0, 1, len(centres)), np.log(centres)))
    pitch = np.maximum(np.fft.rfftfreq(size, 1 / RATE), 1)
    shape = np.exp(-(np.log2(pitch / path[:, None]) / width) ** 2)
    grains = np.fft.irfft(np.fft.rfft(random.standard_normal((count, size))) * shape) * np.hanning(size)
    total = np.zeros(count * hop + size)
    for i, grain in enumerate(grains):
        total[i * hop:i * hop + size] += grain
    return unit(total[size // 2:][:int(length * RATE)])


# Instruments

def puff(centre, length, width=1.):
    """A short burst of soft noise."""
    return hit(breath(length, centre, width=width), .002, fall=40)


def mallet(note, length=.7):
    """A wooden bar hit with a woollen mallet."""
    bar = struck(note, length, ((1, 1, 1), (2, .1, .5), (4, .16, .25), (9.9, .03, .08)), .004)
    return mix((0, bar), (0, .1 * puff(900, .03)))


def pluck(note, length=.5):
    """A string of wool: dull and soon over."""
    string = struck(note, length, [(n, abs(np.sin(.22 * np.pi * n)) / n ** 1.5, 1 / (.6 + .4 * n)) for n in range(1, 11)])
    return mix((0, string), (0, .08 * puff(1500, .02)))


def bell(note, length=.9):
    """A small bell with a felt clapper."""
    return struck(note, length, ((1, .7, 1), (1.004, .4, .9), (2.76, .16, .35), (5.4, .03, .12)))


def knock(note, length=.12):
    """Wood on wood, far from sharp."""
    return mix((0, struck(note, length, ((1, 1, 1), (2.57, .5, .5), (4.3, .15, .25)), .002)), (0, .2 * puff(1300, .02)))


def clink(note, length=.2):
    """Small metal parts wrapped in wool."""
    return struck(note, length, ((1, 1, 1), (1.52, .6, .8), (2.41, .35, .45), (3.7, .1, .2)), .002)


def thump(note, length=.15):
    """Felt on felt: a falling tone and a puff of air, with enough middle for a phone's loudspeaker."""
    drum = hit(glide(2.2 * hertz(note), note, length, .12), fall=32)
    return unit(mix((0, drum), (0, .55 * puff(3 * hertz(note), min(length, .08)))))


def rustle(length, centre=1700, strokes=90):
    """Cloth on cloth: noise let through in many small strokes; `strokes` a second."""
    gate = np.zeros(int(length * RATE))
    for _ in range(max(3, int(strokes * length))):
        size = min(int(RATE * random.uniform(.008, .035)), len(gate))
        start = random.integers(0, len(gate) - size + 1)
        gate[start:start + size] += random.uniform(.2, 1) * np.hanning(size)
    return unit(breath(length, centre, width=.9) * gate)


def bubble(note, length=.09):
    """A round drop: the note rises until it bursts."""
    return swell(glide(note, 1.5 * hertz(note), length, .6), .3)


# Effects: the snakes

@sound('quiet')
def snake_step():
    """moves one cell; vary pitch"""
    return mix((0, thump('C5', .045)), (0, .25 * puff(1600, .03)))


@sound('touch')
def snake_grab():
    """snake picked up"""
    return mix((0, .5 * rustle(.09)), (0, swell(glide('C5', 'F5', .13), .3)), (.05, .4 * pluck('C6', .2)))


@sound('touch')
def snake_release():
    """snake let go"""
    return mix((0, swell(glide('F5', 'C5', .12), .2)), (.06, .7 * thump('F4', .12)), (.06, .3 * rustle(.08)))


@sound('touch')
def snake_blocked():
    """way is blocked"""
    return mix((0, thump('A4', .09)), (.08, .7 * thump('G4', .09)), (.16, .5 * thump('A4', .09)),
               (0, .4 * pluck('D4', .25)))


@sound('touch')
def snake_enter_hole():
    """each cell into hole, pitch 1 to 2"""
    return mix((0, swell(glide('A4', 'F5', .1, .4), .35)), (.035, .6 * mallet('F5', .16)))


@sound('event')
def hole_done():
    """hole gets its lid"""
    return mix((0, .7 * thump('F4', .14)), (.04, run(mallet, 'F5 A5 C6', .075, length=.5)), (.19, .3 * bell('F6', .6)))


# Effects: special snakes

@sound('touch', loop=.8)
def sponge_scrub():
    """sponge cleans, loop"""
    def stroke(*path):
        return mix((0, swell(breath(.14, *path, width=.5))), (.03, .3 * bubble(any_of('A4 C5 D5 F5'), .08)))
    return mix((0, stroke(700, 1500)), (.2, .8 * stroke(1500, 800)), (.4, .95 * stroke(800, 1700)),
               (.6, .75 * stroke(1300, 700)))


@sound('touch', loop=.8)
def chain_pull():
    """chain pulls snake back, loop"""
    return mix(*((i / 15, random.uniform(.4, 1) * clink(any_of('D5 F5 G5 A5'), .045)) for i in range(12)),
               *((i / 5, .5 * knock('D4', .08)) for i in range(4)), (.05, .25 * swell(rustle(.65, 1300), .5)))


@sound('event')
def rocket_launch():
    """rocket takes off"""
    return mix((0, .8 * thump('F4', .12)), (.02, .8 * swell(breath(.7, 600, 1500, 2300, width=.7), .3)),
               (.02, .35 * swell(glide('F4', 'F5', .5, .5), .3)), (.3, .25 * run(bell, 'C6 D6 F6', .08, length=.3)))


@sound('touch')
def cone_place():
    """cone set down; vary pitch"""
    return mix((0, .7 * thump('A4', .05)), (.01, bubble('C5', .08)))


@sound('touch')
def cone_collect():
    """cone back on its snake; vary pitch"""
    return mix((0, .6 * swell(glide('D5', 'A5', .08, .5), .4)), (.05, .8 * knock('A5', .05)),
               (.05, .5 * thump('D5', .05)))


@sound('event')
def pin_shoot():
    """crossbow shoots"""
    return mix((0, .5 * knock('G4', .05)), (.01, pluck('G4', .3)), (.01, .6 * pluck('D5', .25)),
               (.01, .7 * swell(breath(.2, 1900, 800, width=.6), .15)))


@sound('event')
def pin_hit():
    """pin sticks in its target"""
    return mix((0, thump('D4', .12)), (0, .7 * knock('A4', .08)),
               *((.03 + .035 * i, .8 * .75 ** i * pluck('D5', .06)) for i in range(6)))


@sound('event')
def heal():
    """sick snake gets well"""
    return mix((0, .8 * run(bubble, 'D5 C5 F5', .1)), (.04, run(mallet, 'D5 C5 F5', .1, length=.5)),
               (0, .25 * swell(breath(.5, 600, 1600), .6)), (.3, .3 * bell('A5', .5)))


@sound('event')
def halves_join():
    """two halves snap together"""
    return mix((0, .4 * swell(breath(.09, 700, 1700), .8)), (.07, knock('C5', .07)), (.07, .8 * thump('F4', .1)),
               (.1, .7 * run(pluck, 'C5 G5', .05, length=.3)))


@sound('event')
def rope_vanish():
    """rope vanishes"""
    return mix((0, .8 * swell(rustle(.3, 1400, 130), .2)), (0, .7 * run(pluck, 'F5 D5 C5 A4', .05, length=.2)),
               (.18, .6 * swell(glide('A4', 'A5', .14, .6), .3)))


@sound('event')
def mask_off():
    """mask thrown off"""
    return mix((0, .7 * swell(breath(.28, 700, 2100, 1000, width=.6), .35)), (0, .6 * rustle(.1, 1500)),
               (.02, .6 * swell(glide('F4', 'D5', .16, .4), .3)), (.15, .8 * run(mallet, 'A5 C6', .07, length=.4)))


@sound('event')
def baby_land():
    """baby lands in its nest"""
    return mix((0, .8 * thump('C5', .09)), (0, 1.1 * swell(rustle(.2, 1500, 140), .1)),
               (.13, .6 * swell(glide('A5', 'C6', .08), .35)), (.24, .7 * swell(glide('C6', 'D6', .08), .35)))


# Effects: the level

@sound('big')
def level_complete():
    """level won"""
    return mix((0, run(mallet, 'F4 A4 C5 F5', .12)), (.04, .4 * run(pluck, 'C5 F5 A5 C6', .12)),
               (.54, mallet('A4', 1.2)), (.54, mallet('F5', 1.4)), (.54, .9 * mallet('C6', 1.4)),
               (.54, .5 * thump('F3', .3)), (.3, .16 * swell(breath(.5, 500, 2200), .6)),
               (.66, .3 * run(bell, 'F6 A6 C7', .1, length=.9)))


@sound('event')
def level_failed():
    """level lost"""
    return mix((0, run(pluck, 'C5 A4 G4', .2, length=.6)), (.6, .8 * mallet('D4', .9)), (.6, .6 * mallet('A4', .9)),
               (.6, .5 * pluck('D5', .8)), (.62, .3 * swell(glide('F5', 'D5', .35, .5), .25)),
               (.6, .4 * thump('D4', .2)))


@sound('quiet', loop=4)
def time_warning():
    """last 30 s, loop"""
    return mix(*((second, .6 * knock(note, .07)) for second, note in enumerate(('C6', 'A5', 'C6', 'G5'))),
               *((second, .6 * mallet(note, .5)) for second, note in enumerate(('A4', 'F4', 'A4', 'G4'))))


# Effects: menus

@sound('touch')
def button_press():
    """finger down"""
    return mix((0, thump('F4', .07)), (0, .4 * knock('F5', .05)))


@sound('touch')
def button_release():
    """finger up"""
    return mix((0, .7 * thump('C5', .05)), (.01, .7 * pluck('F5', .16)))


@sound('touch')
def popup_open():
    """popup comes"""
    return mix((0, .7 * swell(breath(.28, 600, 1500), .4)), (.02, run(pluck, 'C5 F5', .09, length=.35)),
               (.2, .4 * mallet('A5', .35)))


@sound('touch')
def popup_close():
    """popup goes"""
    return mix((0, .45 * swell(breath(.2, 1300, 450), .3)), (0, run(pluck, 'F5 C5', .07, length=.25)))


@sound('touch')
def card_flip():
    """card turns"""
    return mix((0, .8 * swell(breath(.11, 900, 2400), .7)), (.03, .4 * rustle(.08, 2000)), (.1, .6 * knock('A5', .06)),
               (.1, .5 * thump('C5', .06)))


@sound('quiet')
def wheel_tick():
    """wheel passes a peg"""
    return mix((0, knock('D6', .035)), (0, .4 * thump('D5', .04)))


@sound('touch')
def error_soft():
    """not possible"""
    return mix((0, pluck('A4', .2)), (.12, pluck('D4', .3)), (0, .4 * thump('A4', .08)), (.12, .4 * thump('D4', .1)),
               (.12, .4 * mallet('D5', .2)))


@sound('event')
def unlock():
    """new feature"""
    return mix((0, knock('C5', .08)), (.07, run(mallet, 'C5 F5 A5 C6', .085, length=.6)),
               (.33, .35 * run(bell, 'F6 C7', .09, length=.8)), (.05, .2 * swell(breath(.5, 600, 2500), .6)))


# Effects: coins, gifts, prizes

@sound('touch')
def coin_fly():
    """coin takes off"""
    return mix((0, .6 * swell(breath(.38, 700, 1900, 1300, width=.7), .45)),
               (0, .5 * run(pluck, 'A5 C6', .06, length=.18)))


@sound('touch')
def coin_arrive():
    """coin reaches counter"""
    return mix((0, .8 * bell('C6', .3)), (.045, .5 * bell('F6', .35)), (0, .4 * knock('F5', .05)))


@sound('event')
def heart_arrive():
    """heart reaches counter"""
    return mix((0, thump('F4', .12)), (.14, .8 * thump('F4', .14)), (.02, .6 * mallet('A4', .4)),
               (.16, .8 * mallet('C5', .5)), (.16, .5 * mallet('F5', .5)))


@sound('event')
def gift_open():
    """gift unwrapped"""
    return mix((0, 1.8 * swell(rustle(.3, 1700), .3)), (.26, thump('C5', .1)),
               (.27, run(pluck, 'F5 A5 C6 F6', .06, length=.45)), (.46, .3 * bell('C7', .7)))


@sound('big')
def chest_open():
    """chest lid lifts"""
    creak = mix(*((.3 * (i / 12) ** .8, (.3 + .04 * i) * knock(330 + 14 * i, .04)) for i in range(12)))
    return mix((0, 1.2 * creak), (.34, .9 * thump('F4', .16)), (.38, .25 * swell(breath(.8, 500, 2600), .4)),
               (.4, run(mallet, 'F4 C5 F5 A5', .05, length=1.1)), (.62, .35 * run(bell, 'C6 F6 A6 D7', .09, length=.9)))


@sound('big')
def prize_big():
    """great prize"""
    return mix((0, .8 * run(mallet, 'F4 G4 A4 C5 D5 F5 G5 A5', .055, length=.4)), (.46, .6 * thump('F4', .2)),
               *((.46, mallet(note, 1.5)) for note in ('F4', 'C5', 'A5')), (.46, .8 * pluck('F5', .9)),
               (.1, .2 * swell(breath(.7, 500, 2400), .5)), (.6, .3 * run(bell, 'C6 F6 A6 C7 F6 A6', .11, length=.8)))


@sound('event')
def magic_whoosh():
    """magic effect"""
    return mix((0, .8 * swell(breath(.75, 500, 2200, 700, width=.7), .35)),
               (0, .4 * run(bell, 'F5 A5 C6 F6 A6 C7', .07, length=.5)))


# Effects: tools and obstacles

@sound('event')
def tool_hammer_hit():
    """hammer lands"""
    return mix((0, thump('C4', .2)), (0, .6 * knock('F4', .13)), (.03, .25 * rustle(.16, 1400)))


@sound('event')
def hammer_swing():
    """tap on a wall: hammer swings, lands at 0.34 s"""
    return mix((0, .2 * thump('F4', .06)), (.12, .6 * swell(breath(.23, 600, 900, 2200, width=.6), .85)),
               (.34, tool_hammer_hit()))


@sound('event')
def wall_break():
    """cushion bursts"""
    return mix((0, thump('D4', .2)), (.02, .7 * swell(rustle(.35, 1500, 140), .15)),
               (.1, .35 * scatter(5, .35, lambda: knock(any_of('F5 A5 C6'), .07))))


def ice(length=.12):
    return bell(any_of('C6 D6 F6 G6 A6'), length)


@sound('event')
def ice_crack():
    """ice counts down"""
    return mix((0, .8 * knock('C5', .06)), (0, .5 * puff(2200, .05)), (.005, .8 * scatter(6, .13, ice)))


@sound('event')
def ice_break():
    """ice bursts"""
    return mix((0, .8 * thump('F4', .14)), (0, .5 * puff(2000, .14)), (.01, .7 * scatter(22, .5, lambda: ice(.2))),
               (.06, .4 * run(bell, 'C6 A5 F5', .07, length=.5)))


@sound('touch', loop=1)
def bomb_tick():
    """bomb's last 5 s, loop"""
    return mix((0, .7 * knock('A5', .06)), (0, .7 * mallet('A4', .25)), (.5, .5 * knock('F5', .06)),
               (.5, .6 * mallet('F4', .25)))


@sound('big')
def bomb_explode():
    """bomb bursts"""
    cloud = hit(breath(.8, 1100, 500, 260, width=1.1), fall=18)
    return mix((0, thump('F3', .45)), (0, .8 * thump('C4', .2)), (0, .8 * cloud),
               (.2, .14 * swell(rustle(.6, 1500, 60), .2)))


@sound('event')
def freeze_on():
    """time freezes"""
    return mix((0, .5 * swell(breath(.7, 2400, 700, width=.6), .25)),
               (0, .7 * run(bell, 'D6 A5 F5 D5', .085, length=.6)), (.34, .5 * mallet('A4', .6)))


@sound('event')
def freeze_off():
    """time goes on"""
    return mix((0, .5 * swell(breath(.5, 600, 1900, width=.6), .6)),
               (0, .8 * run(pluck, 'C5 F5 A5 C6', .07, length=.35)), (.26, .6 * mallet('F5', .5)))


@sound('event')
def scissors_cut():
    """scissors cut yarn"""
    blade = swell(breath(.09, 1500, 2900, width=.5), .7)
    return mix((0, .7 * blade), (.07, .45 * clink('A5', .09)), (.075, .6 * puff(1900, .04)),
               (.09, .9 * pluck('D5', .28)))


@sound('event')
def chain_break():
    """chain bursts"""
    return mix((0, .8 * thump('D4', .12)), (0, .7 * clink('D5', .25)),
               (.05, .6 * scatter(8, .3, lambda: clink(any_of('D5 F5 A5 C6'), .15))))


@sound('touch')
def key_turn():
    """key turns"""
    return mix((0, .5 * clink('F5', .07)), (.07, .6 * clink('G5', .07)), (.14, .9 * clink('A5', .07)),
               (0, .3 * rustle(.16, 1500)), (.14, .8 * thump('F4', .08)))


@sound('event')
def lock_open():
    """lock springs open"""
    return mix((0, .8 * knock('C5', .07)), (0, .5 * clink('F5', .14)), (.07, run(mallet, 'C5 A5', .09, length=.45)),
               (.16, .25 * bell('C6', .5)))


def bite():
    return mix((0, swell(rustle(.1, 1500, 260), .2)), (0, .6 * thump('C5', .06)))


@sound('touch')
def apple_bite():
    """one bite; vary pitch"""
    return mix((0, bite()), (.07, .4 * bubble('C5', .07)))


@sound('touch')
def crate_hit():
    """crate counts down"""
    return mix((0, .5 * thump('F4', .08)), (0, knock('D5', .14)), (.04, .6 * knock('A4', .08)),
               (.08, .5 * knock('D5', .07)), (.12, .3 * knock('G4', .06)))


@sound('event')
def crate_break():
    """crate bursts"""
    return mix((0, thump('D4', .16)), (0, .7 * knock('F4', .14)),
               (.02, .75 * scatter(11, .38, lambda: knock(any_of('D4 F4 A4 C5 D5'), .09))),
               (.02, .2 * swell(rustle(.35, 1300), .1)))


@sound('touch')
def tape_slide():
    """measuring tape slides in"""
    return mix((0, .7 * swell(breath(.1, 900, 2000, width=.5), .7)),
               *((.02 * i, (.2 + .04 * i) * clink(400 + 40 * i, .03)) for i in range(5)),
               (.09, .8 * knock('F5', .04)), (.09, .6 * thump('C5', .04)))


@sound('quiet')
def box_push():
    """box moves one cell; vary pitch"""
    return mix((0, swell(breath(.09, 600, 900, width=.6), .4)), (.03, .8 * thump('F4', .07)))


@sound('touch')
def dust_suck():
    """dust sucked away"""
    return mix((0, swell(breath(.3, 600, 1100, 2200, width=.6), .75)),
               (.04, .4 * run(bubble, 'F4 A4 C5 D5 F5', .045)), (.27, .7 * bubble('A5', .06)))


@sound('quiet', loop=2)
def vacuum_run():
    """vacuum cleaner runs, loop"""
    t = clock(2)
    hum = sum(level * np.sin(2 * np.pi * round(hertz(note)) * t) for note, level in (('F3', .3), ('F4', 1), ('C5', .7)))
    purr = np.sin(np.pi * 24 * t) ** 2
    return mix((.02, (.5 + .5 * purr) * unit(hum) + .8 * purr * breath(2, 1000, width=.8)))


@sound('touch')
def glove_lift():
    """glove lifts a snake"""
    return mix((0, .6 * rustle(.12, 1500)), (.02, swell(glide('F4', 'C5', .24, .5), .6)), (.2, .5 * pluck('A5', .2)))


# Effects: quests, cards, chests

@sound('touch')
def bar_fill():
    """bar fills, half a second"""
    return mix((0, run(pluck, 'F4 G4 A4 C5 D5 F5', .075, length=.2)),
               (0, .35 * swell(breath(.48, 500, 1700, width=.7), .8)))


@sound('event')
def quest_claim():
    """quest claimed"""
    return mix((0, thump('F4', .1)), (0, .6 * knock('C5', .07)), (.08, run(mallet, 'C5 D5 A5', .08, length=.5)),
               (.26, .3 * bell('C6', .5)))


@sound('touch')
def chest_hop():
    """closed chest hops"""
    return mix((0, .6 * swell(glide('C4', 'F4', .06, .5), .4)), (.05, thump('F4', .09)), (.05, .6 * knock('A4', .07)),
               (.07, .4 * run(clink, 'D5 A5', .04, length=.07)))


@sound('touch')
def piece_land():
    """piece of a card lands; vary pitch"""
    return mix((0, .4 * swell(rustle(.07, 1400), .3)), (.02, .7 * thump('D5', .06)), (.055, .7 * knock('G5', .06)))


@sound('event')
def card_complete():
    """last piece of a card"""
    return mix((0, .6 * run(knock, 'C5 D5 F5', .05)), (.16, .6 * thump('F4', .12)),
               *((.16, mallet(note, .9)) for note in ('F4', 'C5', 'G5')), (.3, mallet('A5', .8)),
               (.3, .3 * run(bell, 'C6 F6 G6', .08, length=.6)))


@sound('big')
def mascot_grow():
    """mascot takes its next form"""
    return mix((0, .7 * swell(glide('F4', 'A4', .2, .5), .5)), (.22, .8 * swell(glide('A4', 'D5', .2, .5), .5)),
               (.44, swell(glide('D5', 'A5', .26, .5), .5)), (0, .3 * swell(breath(.75, 500, 2400), .85)),
               (.7, .7 * thump('F4', .2)), *((.7, mallet(note, 1.2)) for note in ('F4', 'A4', 'C5', 'F5')),
               (.78, .3 * run(bell, 'D6 C6 F6 A6', .08, length=.7)))


@sound('event')
def life_refill():
    """lives are full again"""
    return mix((0, .8 * run(thump, 'F4 F4 F4', .12, length=.1)), (0, run(mallet, 'C5 D5 F5', .12, length=.5)),
               (0, .35 * swell(glide('F4', 'F5', .4, .6), .7)), (.34, .4 * mallet('A5', .5)))


# Effects: events

@sound('touch')
def combo_up():
    """combo grows; pitch 1, 9/8, 5/4, 3/2, 5/3"""
    return mix((0, mallet('F4', .26)), (0, .4 * pluck('F5', .2)), (.03, .35 * bell('F6', .2)))


@sound('event')
def power_ball():
    """power ball: a tool works twice"""
    def burst(low, high):
        return mix((0, .6 * swell(glide(low, high, .12, .4), .5)), (.08, mallet(high, .4)), (.08, .4 * thump(low, .08)))
    return mix((0, .5 * swell(breath(.4, 600, 2200, width=.7), .6)), (0, burst('F4', 'F5')), (.17, burst('A4', 'A5')))


@sound('quiet')
def jar_clink():
    """a second drops into the jar; vary pitch"""
    return mix((0, bell('A5', .16)), (0, .3 * knock('C5', .04)))


@sound('touch')
def wheel_spin():
    """wheel starts; its pegs are wheel_tick"""
    return mix((0, .5 * rustle(.08)), (0, swell(breath(1.4, 700, 1700, 1100, 700, 500, width=.6), .15)),
               (0, .4 * swell(glide('C4', 'C5', .3, .5), .4)))


@sound('event')
def wheel_stop():
    """wheel stops"""
    return mix((0, .8 * knock('D5', .06)), (.13, .6 * knock('C5', .06)), (.13, .5 * thump('F4', .1)),
               (.18, run(mallet, 'G5 F5', .11, length=.5)), (.29, .3 * bell('C6', .5)))


@sound('touch')
def island_jump():
    """player jumps; vary pitch"""
    return mix((0, .7 * thump('C5', .05)), (.01, swell(glide('F4', 'C5', .11, .5), .35)))


@sound('event')
def water_splash():
    """player falls into the pond"""
    return mix((0, .7 * thump('A4', .09)), (0, swell(breath(.35, 700, 1700, 900, width=.7), .2)),
               (.12, .7 * run(bubble, 'A4 D5 G5', .06)), (.28, .4 * bubble('C5')))


@sound('event')
def island_sink():
    """island sinks"""
    return mix((0, .8 * thump('D4', .2)), (0, .7 * swell(breath(.9, 1300, 700, 400, width=.7), .15)),
               (.05, .6 * swell(glide('A4', 'D4', .7, .5), .2)),
               (.2, .5 * scatter(9, .7, lambda: bubble(any_of('D4 F4 A4 C5 D5'), random.uniform(.06, .1)))))


@sound('quiet')
def marker_step():
    """marker passes a step; vary pitch"""
    return mix((0, pluck('A5', .13)), (0, .4 * thump('A4', .05)))


@sound('event')
def rank_up():
    """rank gained"""
    return mix((0, .5 * swell(glide('F4', 'A4', .2, .5), .5)), (0, run(mallet, 'F5 G5 A5', .08, length=.45)),
               (0, .3 * swell(breath(.3, 600, 1900), .7)), (.16, .4 * pluck('F6', .35)))


@sound('event')
def rank_down():
    """rank lost"""
    return mix((0, run(mallet, 'A4 G4 F4', .1, length=.45)), (0, .4 * run(pluck, 'A5 G5 F5', .1, length=.25)),
               (.2, .5 * thump('F4', .12)))


@sound('event')
def season_step():
    """season step unlocked"""
    return mix((0, .6 * clink('F5', .08)), (.02, .5 * thump('C5', .08)), (.08, run(mallet, 'F4 C5 G5', .07, length=.5)),
               (.24, .4 * run(bell, 'D6 G6', .08, length=.5)))


# Levelling, writing, checking

def power_of_two(length):
    return 1 << (length - 1).bit_length()


def rooms():
    """The echo of a small room full of wool, one for each ear."""
    t = clock(.4)
    tail = [breath(.4, 1300, 600, 350, width=1.6) * 10 ** (-9 * t) * rise(t - .006, .008) for _ in range(2)]
    return [echo / np.sqrt(np.sum(echo ** 2)) for echo in tail]


def in_room(samples):
    """Adds the room and takes away what lies below 80 Hz."""
    length = len(samples) + RATE // 2
    size = power_of_two(length)
    s = 1j * np.fft.rfftfreq(size, 1 / RATE) / 80
    high_pass = s * s / (s * s + 1.414 * s + 1)
    wet = [np.fft.irfft(np.fft.rfft(channel, size) * (1 + .22 * np.fft.rfft(echo, size)) * high_pass)[:length]
           for channel, echo in zip(samples.T, ROOMS)]
    return np.stack(wet, axis=1)


def fold(samples, length):
    """Lays what rings on after the end of a loop over its beginning; cuts at a zero just before the first note."""
    samples = np.pad(samples, ((0, -len(samples) % length), (0, 0)))
    samples = samples.reshape(-1, length, samples.shape[1]).sum(axis=0)
    before = np.abs(samples[-1200:-300]).max(axis=1)
    return np.roll(samples, 1200 - np.argmin(before), axis=0)


def trim(samples):
    """Ends a sound where it can no longer be heard, with soft edges."""
    size = np.abs(samples).max(axis=1)
    samples = samples[:np.flatnonzero(size > size.max() / 100)[-1] + 1]
    t = np.arange(len(samples)) / RATE
    edges = rise(t, .002) * rise(t[-1] - t, min(.12, t[-1] / 3))
    return np.pad(samples * edges[:, None], ((128, 256), (0, 0)))


def loudness(samples):
    """K-weighted as in ITU-R BS.1770, without gates, of the loudest 0.2 s."""
    window = int(.2 * RATE)
    size = power_of_two(len(samples) + 2 * window)
    z = np.exp(-2j * np.pi * np.fft.rfftfreq(size, 1 / RATE) / 48000)
    shelf = (1.53512486 - 2.69169619 * z + 1.19839281 * z * z) / (1 - 1.69065929 * z + .73248077 * z * z)
    high_pass = (1 - 2 * z + z * z) / (1 - 1.99004745 * z + .99007225 * z * z)
    power = np.cumsum(np.sum(np.fft.irfft(np.fft.rfft(samples.T, size) * shelf * high_pass) ** 2, axis=0))
    mean = np.max(power[window:] - power[:-window]) / window
    return 10 * np.log10(mean) - .691


def levelled(samples, group):
    """Brings a sound to its group's loudness; rounds off peaks above 0.6 so that none passes 0.82."""
    gain = 1.
    for _ in range(8):
        size = np.abs(gain * samples)
        result = np.sign(samples) * np.where(size < .6, size, .6 + .22 * np.tanh((size - .6) / .22))
        gain *= 10 ** ((GROUPS[group] - loudness(result)) / 20)
    return result


def render(name):
    global random
    function, group, loop = SOUNDS[name]
    random = np.random.default_rng(zlib.crc32(name.encode()))
    samples = function()
    samples = in_room(samples if samples.ndim == 2 else samples[:, None])
    return levelled(fold(samples, round(loop * RATE)) if loop else trim(samples), group)


def write(name, samples):
    data = io.BytesIO()
    with wave.open(data, 'wb') as file:
        file.setparams((samples.shape[1], 2, RATE, 0, 'NONE', ''))
        file.writeframes(np.round(samples * 32767).astype('<i2').tobytes())
    subprocess.run(['oggenc', '-Q', '-q', '4', '-s', '1', '-o', FOLDER / f'{name}.ogg', '-'],
                   input=data.getvalue(), check=True)


def read(name):
    data = subprocess.run(['oggdec', '-Q', '-o', '-', FOLDER / f'{name}.ogg'], capture_output=True, check=True).stdout
    with wave.open(io.BytesIO(data)) as file:
        channels = file.getnchannels()
    return np.frombuffer(data[44:], '<i2').reshape(-1, channels) / 32768


def measure(name):
    """Numbers of the written file, and what is wrong with it."""
    _, group, loop = SOUNDS[name]
    samples = read(name)
    power = np.sum(np.abs(np.fft.rfft(samples.T)) ** 2, axis=0)
    pitch = np.fft.rfftfreq(len(samples), 1 / RATE)
    found = {
        'length': len(samples) / RATE,
        'loudness': loudness(samples),
        'peak': 20 * np.log10(np.abs(samples).max()),
        'centroid': np.sum(power * pitch) / np.sum(power),
        'sharp': 100 * np.sum(power[pitch > 5000]) / np.sum(power),
        'edge': np.abs(samples[[0, 0 if loop else -1]]).max(),
    }
    faults = [text for text, wrong in {
        'loudness': abs(found['loudness'] - GROUPS[group]) > 1,
        'peak above -1 dB': found['peak'] > -1,
        'centroid above 2000 Hz': found['centroid'] > 2000,
        'more than 2% above 5 kHz': found['sharp'] > 2,
        'click at the edge': found['edge'] > .002,
        'seam in the loop': loop and np.abs(samples[0] - samples[-1]).max() > np.abs(np.diff(samples, axis=0)).max(),
        'loop length': loop and len(samples) != round(loop * RATE),
    }.items() if wrong]
    return found, faults


def main(names):
    rows, bad = [], False
    for name in names or SOUNDS:
        write(name, render(name))
        found, faults = measure(name)
        bad |= bool(faults)
        rows.append(f"{name}|{SOUNDS[name][0].__doc__}|{found['length']:.2f}|{found['loudness']:.0f}\n")
        print(f'{name:17}', *(f'{key} {value:8.3f}' for key, value in found.items()), *faults)
    if not names:
        readme = FOLDER / 'README.md'
        readme.write_text(re.sub(r'(-\|-\|-\|-\n)(.+\n)*', lambda found: found[1] + ''.join(rows), readme.read_text()))
    return bad


ROOMS = rooms()

if __name__ == '__main__':
    sys.exit(main(sys.argv[1:]))
