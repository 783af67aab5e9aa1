"""Simpler versions of the players' models, for players who are far from the camera."""
import numpy as np

import body as B
import field as F

SHARE = 0.2                                      # keep this share of the vertices,
LEAST = 24                                       # but at least this many in each connected piece, or glasses would lose their shape


def simplified(p, inset):
    """Returns a part with fewer vertices, which copy all attributes from the closest original vertices.

    inset: moves the surface inwards, so that skin doesn't show through clothes."""
    piece = pieces(len(p['P']), p['T'])
    parts = []
    for i in np.unique(piece):
        own, T = F.compact(np.arange(len(piece)), p['T'][piece[p['T'][:, 0]] == i])
        V, T = F.thin(p['P'][own], T, max(SHARE, LEAST / len(own)) / F.LEAN)
        closest = own[((V[:, None] - p['P'][own]) ** 2).sum(2).argmin(1)]
        parts.append({k: p[k][closest] for k in p if k != 'T'} | {'P': V - inset * p['N'][closest], 'T': T})
    return B.merge(parts)


def pieces(n, T):
    """Returns the connected piece to which each of n vertices belongs, as the number of the piece's first vertex."""
    piece = np.arange(n)
    while True:
        first = piece.copy()
        for c in range(3):
            np.minimum.at(first, T[:, c], piece[T].min(1))
        if (first == piece).all():
            return piece
        piece = first
