/*
 * Classifies a frame by the mouse button's change; moving while released gives None.
 */
namespace Engine;

public enum PointerPhase { None, Began, Moved, Stationary, Ended }
