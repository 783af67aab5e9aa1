namespace ZT4.Client;

/// <param name="Position">where it is shown; empty while it loads</param>
/// <param name="Revenue">US dollars, with <see cref="AdDeed.Paid"/></param>
/// <param name="Reason">in the log's words, with <see cref="AdDeed.Failed"/> and <see cref="AdDeed.NotShown"/></param>
/// <param name="Network">who has it to show: a service may ask several</param>
/// <param name="Precision">how sure the revenue is, in the service's word</param>
public sealed record AdNews(AdDeed Deed, AdKind Kind, string Position = "", double Revenue = 0, string Reason = "", string Network = "", string Precision = "");
