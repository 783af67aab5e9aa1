namespace Engine;

/// <summary>The easing function of a tween.</summary>
public enum Ease { Out, Linear, In, InOut, Spring }
