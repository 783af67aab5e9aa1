namespace ZT4.Client;

/// <summary>What the player has to do in a career task.</summary>
public enum PveMode { Keeping, Shooting, Target, Blocked, KnockDown }
