namespace Engine;

/// <summary>Moves its button when it is pressed, so that the button itself keeps still.</summary>
public interface IPressEffect;
