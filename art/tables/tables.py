"""Loads the tables of the game and the server for the scripts in this folder: TABLES['game/PVE'], TABLES['server/items']. Each one is a
list of rows."""
import csv
import glob
import os

CONTENT = f'{os.path.dirname(os.path.abspath(__file__))}/../../content'


def read(path):
    with open(path, newline='', encoding='utf-8') as f:
        return list(csv.DictReader(f))


TABLES = {f'{side}/{os.path.basename(path)[:-4]}': read(path)
          for side, folder in (('game', 'DataDesign'), ('server', 'server')) for path in sorted(glob.glob(f'{CONTENT}/{folder}/*.csv'))}

# Data that both sides need is only in the game's tables. The server's tables add the rest.
SHARED = [('Stadiums', 'id', 'stadiums', 'id', {}),
          ('Skill', 'SkillID', 'skills', 'skill_id', {'SkillName': 'name', 'MaxLevel': 'max_level', 'TurnType': 'turn_type', 'SkillIcon': 'icon', 'Description': 'description'})]
for mine, my_key, theirs, their_key, names in SHARED:
    known = {row[my_key]: row for row in TABLES['game/' + mine]}
    for row in TABLES['server/' + theirs]:
        row.update({names.get(title, title): cell for title, cell in known.get(row[their_key], {}).items() if names.get(title, title) not in row})
