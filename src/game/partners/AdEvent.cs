namespace ZT4.Client;

/// <param name="Position">where it is shown; empty while it loads</param>
/// <param name="Revenue">US dollars, with <see cref="AdEventType.Paid"/></param>
/// <param name="Reason">in the log's words, with <see cref="AdEventType.Failed"/> and <see cref="AdEventType.NotShown"/></param>
/// <param name="Network">who has it to show: a service may ask several</param>
/// <param name="Precision">how sure the revenue is, in the service's word</param>
public sealed record AdEvent(AdEventType Type, AdKind Kind, string Position = "", double Revenue = 0, string Reason = "", string Network = "", string Precision = "");
