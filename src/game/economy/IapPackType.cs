namespace ZT4.Client;

/// <summary>On what occasion a pack is offered.</summary>
public enum IapPackType { Upgrade }
