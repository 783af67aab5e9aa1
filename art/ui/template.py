#!/usr/bin/env python3
"""Turns a screen's plan into the first draft of its template: template.py screens/hub.svg MainMenu > ../../content/UIPrefab/Views/...
Groups become nodes, pieces of the kit images and buttons with their looks, type texts. Names, ids and components are yours to set."""
import re
import sys
import xml.etree.ElementTree as ET
from xml.sax.saxutils import quoteattr

SVG = '{http://www.w3.org/2000/svg}'
UNIT = 1.5
SIZED = re.compile(r'-\d+(\.\d+)?x\d+(\.\d+)?$')
BUTTON = re.compile(r'^(button-(gold|green|blue|red|dark|violet)-(xl|l|m|s)|key-(gold|green|red|dark)|tile|tab)$')
STYLES = {e.tag: e.attrib for e in ET.parse(__file__.replace('art/ui/template.py', 'content/UIPrefab/styles.xml')).getroot()}


class Box:
    def __init__(self, x, y, w, h):
        self.x, self.y, self.w, self.h = x, y, w, h

    def join(self, other):
        x, y = min(self.x, other.x), min(self.y, other.y)
        return Box(x, y, max(self.x + self.w, other.x + other.w) - x, max(self.y + self.h, other.y + other.h) - y)

    def like(self, other):
        return all(abs(a - b) < 1 for a, b in ((self.x, other.x), (self.y, other.y), (self.w, other.w), (self.h, other.h)))


class Part:
    def __init__(self, kind, name, box, **more):
        self.kind, self.name, self.box, self.more, self.parts, self.pivot = kind, name, box, more, [], (0.5, 0.5)


def number(v):
    return f'{round(v * 2) / 2:g}'


def f(e, name, default=0.0):
    return float(re.sub('[^0-9.-]', '', e.get(name, str(default))) or 0)


def text(e):
    size, anchor = f(e, 'font-size', 16), e.get('text-anchor', 'start')
    value = ''.join(e.itertext()).strip()
    wide = max(len(value) * size * 0.62, size) * 1.2
    left = f(e, 'x') - {'start': 0, 'middle': wide / 2, 'end': wide}[anchor]
    part = Part('Text', e.get('id'), Box(left, f(e, 'y') - 0.36 * size - 0.7 * size, wide, 1.4 * size))
    italic, light, colour = e.get('font-style') == 'italic', e.get('font-weight') == '700', e.get('fill', '#FFF7E8')
    part.more['style'] = 'name' if italic else 'note' if light and colour == '#A9C0D4' else 'text' if light else 'number'
    if e.get('class') == 'lined':
        part.more['style'] = 'over-scene'
    look = STYLES[part.more['style']]
    if not e.get('class') and 'outline' in look:
        part.more['outline'] = '#00000000'
    if colour != look.get('colour'):
        part.more['colour'] = colour
    part.more['fontSize'] = number(size * UNIT)
    part.more['value'] = value
    if anchor != 'middle':
        part.more['align'] = 'Left' if anchor == 'start' else 'Right'
        part.pivot = (0, 0.5) if anchor == 'start' else (1, 0.5)
    return part


def word(e):
    size, value = f(e, 'data-size'), e.get('data-text')
    wide = len(value) * size * 0.75
    part = Part('Text', e.get('id'), Box(f(e, 'x') - wide / 2, f(e, 'y') - 1.06 * size, wide, 1.4 * size))
    part.more.update(style='word-' + WORDS.get(e.get('href').lstrip('#'), 'silver'), fontSize=number(size * UNIT), value=value)
    if e.get('href').lstrip('#') in LEFT:
        part.box.x, part.pivot = f(e, 'x'), (0, 0.5)
        part.more['align'] = 'Left'
    return part


def use(e):
    piece = SIZED.sub('', e.get('href').lstrip('#'))
    if e.get('data-text'):
        return word(e)
    if piece.startswith('floodlights'):
        return None
    light = re.match(r'(glow|rays)-([0-9a-f]{6})', piece)
    if light:
        piece = 'glow-white' if light[1] == 'glow' else 'rays'
    part = Part('Image', e.get('id'), Box(f(e, 'x'), f(e, 'y'), f(e, 'width'), f(e, 'height')))
    part.piece = piece
    look = next((n for n, a in STYLES.items() if a.get('sprite') == 'UI/kit/' + piece and 'pressedSprite' not in a), None)
    part.more['style' if look else 'sprite'] = look or 'UI/kit/' + piece
    if light:
        part.more['colour'] = '#' + light[2]
    if e.get('opacity'):
        part.more['colour'] = part.more.get('colour', '#FFFFFF') + f'{round(f(e, "opacity") * 255):02X}'
    if e.get('color'):
        part.more['colour'] = e.get('color')
    return part


def read(e):
    tag = e.tag.replace(SVG, '')
    if tag == 'text':
        return text(e)
    if tag == 'use':
        return use(e)
    if tag == 'image' and e.get('id') != 'Scene':
        piece = re.sub(r'(-closed)?\.\w+$', '', e.get('href').split('/')[-1])
        if re.match('(chest|coins|gems)-', piece):
            box = Box(f(e, 'x'), f(e, 'y'), f(e, 'width'), f(e, 'height'))
            if piece.startswith('chest'):
                # The kit's frame leaves room for an open lid.
                box = Box(box.x - 0.35 * box.w, box.y - 0.53 * box.h, 1.7 * box.w, 1.7 * box.h)
            return Part('Image', e.get('id'), box, sprite='UI/kit/' + piece, preserveAspect='true')
        return Part('RawImage', e.get('id') or piece.split('-')[0].title(), Box(f(e, 'x'), f(e, 'y'), f(e, 'width'), f(e, 'height')))
    if tag == 'rect' and e.get('fill', '').startswith('#'):
        more = {'solid': 'true', 'colour': e.get('fill') + (f'{round(f(e, "opacity", 1) * 255):02X}' if e.get('opacity') else '')}
        return Part('Image', e.get('id'), Box(f(e, 'x'), f(e, 'y'), f(e, 'width'), f(e, 'height')), **more)
    if tag != 'g':
        return None
    parts = [p for p in map(read, e) if p]
    if not parts:
        return None
    move = re.match(r'translate\(([-\d.]+)[ ,]+([-\d.]+)\)(?: rotate\(([-\d.]+)\))?', e.get('transform', ''))
    box = parts[0].box
    for p in parts[1:]:
        box = box.join(p.box)
    first = parts[0]
    if BUTTON.match(getattr(first, 'piece', '')):
        return button(e, first, parts[1:])
    if first.kind == 'Image' and first.box.like(box) and not first.parts:
        group = first
        group.name = e.get('id')
        group.parts = parts[1:]
    else:
        group = Part('Node', e.get('id'), box)
        group.parts = parts
    if move:
        dx, dy = float(move[1]), float(move[2])
        shift(group, dx, dy)
        if move[3]:
            group.more['rotation'] = number(-float(move[3]))
    group.anchor = e.get('data-anchor')
    return group


def shift(part, dx, dy):
    part.box = Box(part.box.x + dx, part.box.y + dy, part.box.w, part.box.h)
    for p in part.parts:
        shift(p, dx, dy)


def button(e, first, parts):
    style = first.piece.replace('button-', '')
    made = Part('Button', e.get('id'), first.box, style=style)
    made.anchor = e.get('data-anchor')
    icons = [p for p in parts if getattr(p, 'piece', '').startswith(('glyph-', 'icon-'))]
    texts = [p for p in parts if p.kind == 'Text']
    if style.startswith(('key', 'tile')) and icons:
        made.more['icon'] = icons[0].more['sprite']
        if number(icons[0].box.w * UNIT) != STYLES[style].get('iconSize'):
            made.more['iconSize'] = number(icons[0].box.w * UNIT)
        parts.remove(icons[0])
    middle = first.box.x + first.box.w / 2
    if texts and abs(texts[0].box.x + texts[0].box.w / 2 - middle) < 16:
        made.more['label'] = texts[0].more['value']
        if texts[0].more['fontSize'] != STYLES[style].get('fontSize'):
            made.more['fontSize'] = texts[0].more['fontSize']
        parts.remove(texts[0])
    made.parts = parts
    return made


def lines(parts):
    """Rows of one paragraph become one text."""
    out = []
    for p in parts:
        last = out[-1] if out else None
        if last and p.kind == last.kind == 'Text' and not p.name and last.more['fontSize'] == p.more['fontSize'] and last.more['style'] == p.more['style'] \
                and last.more.get('align') == p.more.get('align') and 0 < p.box.y + p.box.h - last.box.y - last.box.h < p.box.h * 1.15 \
                and abs(p.box.x + p.pivot[0] * p.box.w - last.box.x - last.pivot[0] * last.box.w) < 1:
            last.more['value'] += ' ' + p.more['value']
            last.more['wrap'] = 'true'
            last.box = last.box.join(p.box)
        else:
            out.append(p)
    return out


def write(part, parent, depth):
    anchor = getattr(part, 'anchor', None) or ''
    ax = 0 if 'left' in anchor else 1 if 'right' in anchor else 0.5
    ay = 0 if 'top' in anchor else 1 if 'bottom' in anchor else 0.5
    x = part.box.x + part.pivot[0] * part.box.w - parent.x - ax * parent.w
    y = -(part.box.y + part.box.h / 2 - parent.y - ay * parent.h)
    attributes = {}
    if part.name:
        attributes['name'] = part.name
    if 'style' in part.more:
        attributes['style'] = part.more.pop('style')
    if anchor:
        attributes['anchor'] = anchor
    if part.pivot != (0.5, 0.5):
        attributes['pivot'] = f'{part.pivot[0]:g} {part.pivot[1]:g}'
    attributes['at'] = f'{number(x * UNIT)} {number(y * UNIT)}'
    size = f'{number(part.box.w * UNIT)} {number(part.box.h * UNIT)}'
    if size != STYLES.get(attributes.get('style'), {}).get('size'):
        attributes['size'] = size
    attributes.update(part.more)
    row = '\t' * depth + f'<{part.kind} ' + ' '.join(f'{k}={quoteattr(v)}' for k, v in attributes.items())
    if not part.parts:
        print(row + '/>')
        return
    print(row + '>')
    for child in lines(part.parts):
        write(child, part.box, depth + 1)
    print('\t' * depth + f'</{part.kind}>')


plan = open(sys.argv[1], encoding='utf-8').read()
WORDS = {m[1]: 'gold' if '#CF6408' in m[2] else 'violet' if '#4A1B98' in m[2] else 'silver' for m in re.finditer(r'<g id="(word-\d+)">(.*?)</g>', plan)}
LEFT = {m[1] for m in re.finditer(r'<g id="(word-\d+)">(.*?)</g>', plan) if 'text-anchor' not in m[2]}
root = ET.fromstring(plan)
name = sys.argv[2] if len(sys.argv) > 2 else 'Node'
print(f'<{name} anchor="stretch">')
for part in lines([p for p in map(read, root) if p]):
    write(part, Box(0, 0, 1280, 720), 1)
print(f'</{name}>')
