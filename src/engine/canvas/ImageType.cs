/*
 * Selects how an image maps its sprite: stretched, nine-slice, repeated or partial.
 */
namespace Engine;

public enum ImageType { Simple, Sliced, Tiled, Filled }
