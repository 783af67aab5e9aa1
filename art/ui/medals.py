#!/usr/bin/env python3
"""Draws the medals for players' profiles: UI/kit/medal-01.svg to -20, from the medal and the icons of the kit."""
import re
from pathlib import Path

KIT = Path(__file__).resolve().parents[2] / 'content/UI/kit'
SIGNS = ['ball', 'gloves', 'boots', 'star', 'crown']
GOLD = ['#FFF0A3', '#FFCE3D', '#E98A0C', '#C06A06']
METALS = [
    ['#FFD3AE', '#E0925A', '#A3552A', '#7F3E1C'],
    ['#FFFFFF', '#CFDCE6', '#8097AA', '#6E8598'],
    GOLD,
    ['#D5FBD0', '#63DC5E', '#17A14B', '#0D6A31'],
]


def inside(name):
    return re.sub(r'^<svg[^>]*>\n|</svg>\s*$', '', (KIT / f'{name}.svg').read_text())


def strike(metal, sign):
    disc = re.sub(r'\t<path d="[^"]*"[^>]*opacity="0.9"/>\n', '', inside('icon-medal-1'))
    for old, new in zip(GOLD, metal):
        disc = disc.replace(old, new)
    picture = re.sub(r'id="(\w)"', r'id="sign-\1"', re.sub(r'url\(#(\w)\)', r'url(#sign-\1)', inside(f'icon-{sign}')))
    return ('<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 96 96">\n'
            f'{disc}\t<g transform="translate(48 58.5) scale(0.4) translate(-48 -48)">\n{picture}\t</g>\n</svg>\n')


for row, metal in enumerate(METALS):
    for column, sign in enumerate(SIGNS):
        (KIT / f'medal-{row * len(SIGNS) + column + 1:02}.svg').write_text(strike(metal, sign))
