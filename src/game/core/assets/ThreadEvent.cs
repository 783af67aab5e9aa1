using Zt4Proto;

namespace ZT4.Client;

/// <summary>A job for another thread: the message's code says which, its values say with what.</summary>
public sealed record ThreadEvent(ClientInnerMsg msg);
