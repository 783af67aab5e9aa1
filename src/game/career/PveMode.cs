namespace ZT4.Client;

/// <summary>What a career level asks for.</summary>
public enum PveMode { Keeping, Shooting, Target, Blocked, KnockDown }
