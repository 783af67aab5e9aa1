namespace Engine;

/// <summary>Marks components that animate a pressed button. They replace the button's own animation.</summary>
public interface IPressEffect;
