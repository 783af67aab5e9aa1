/*
 * Selects how the spare width and height around a text are shared out.
 */
namespace Engine;

public enum TextAlign { Left, Center, Right, UpperLeft, UpperCenter, UpperRight, LowerLeft, LowerCenter, LowerRight }
