#!/usr/bin/env python3
"""Draws the test ads, each as a full page and as a strip for the boards around the pitch. Needs rsvg-convert and the font Lato."""
import re
import subprocess
from pathlib import Path

content = Path(__file__).resolve().parents[2] / 'content' / 'UI'
kit, out = content / 'kit', content / 'ads'
out.mkdir(exist_ok=True)

# Background, rays, text of the strip, icon
ADS = [('#0f5fe0', '#3f8bff', '#ffffff', 'icon-ball'), ('#c81e5b', '#f0477f', '#ffe45c', 'icon-gloves'), ('#0d8a5f', '#2fc08c', '#ffffff', 'icon-trophy')]

WIDTH, HEIGHT = 1387, 780


def thing(name, number, x, y, size):
    """Returns an image of the kit with unique ids, so that two images can be in one file."""
    text = (kit / f'{name}.svg').read_text()
    text = re.sub(r'id="([^"]+)"', rf'id="{number}\1"', text)
    text = re.sub(r'url\(#', f'url(#{number}', text)
    text = re.sub(r'href="#', f'href="#{number}', text)
    return re.sub(r'<svg([^>]*?) width="[^"]+" height="[^"]+"', rf'<svg\1 x="{x}" y="{y}" width="{size}" height="{size}"', text, count=1)


for i, (ground, light, type_, shown) in enumerate(ADS, 1):
    middle = f'{WIDTH / 2},{HEIGHT / 2 - 60}'
    rays = ''.join(f'<path d="M{middle} L2200,-130 L2200,130 Z" transform="rotate({a} {WIDTH / 2} {HEIGHT / 2 - 60})"/>' for a in range(0, 360, 30))
    (out / f'test-{i}.svg').write_text(
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{WIDTH}" height="{HEIGHT}" viewBox="0 0 {WIDTH} {HEIGHT}">'
        f'<rect width="{WIDTH}" height="{HEIGHT}" fill="{ground}"/><g fill="{light}" opacity="0.55">{rays}</g>'
        f'{thing(shown, "a", WIDTH / 2 - 190, HEIGHT / 2 - 250, 380)}</svg>\n')

    strip = (f'<svg xmlns="http://www.w3.org/2000/svg" width="1024" height="128"><rect width="1024" height="128" fill="{ground}"/>'
             f'<path d="M0,0 h60 l-40,128 h-20 Z M1024,0 h-40 l-40,128 h80 Z" fill="{light}"/>'
             f'<text x="512" y="88" font-size="66" text-anchor="middle" font-family="Lato Black,Lato" font-weight="900" fill="{type_}">TEST ADVERTISEMENT</text></svg>')
    subprocess.run(['rsvg-convert', '-o', out / f'strip-{i}.png'], input=strip.encode(), check=True)
