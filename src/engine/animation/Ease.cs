namespace Engine;

/// <summary>How a change gets from 0 to 1.</summary>
public enum Ease { Out, Linear, In, InOut, Spring }
