using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Records of registrations in a file of their own, each closed by a semicolon.</summary>
public static class OrderManager
{
	static string RecordFile => Path.Combine(Stored.Folder, "register.txt");

	public static void AppendRigisterInfo(string info) => Write([.. GetAllOrders() ?? [], info]);

	public static void WriteRigisterInfo(string info) => Write([info]);

	/// <summary>Null when nothing was ever written.</summary>
	public static string[]? GetAllOrders() => File.Exists(RecordFile) ? File.ReadAllText(RecordFile).Split(';', StringSplitOptions.RemoveEmptyEntries) : null;

	/// <summary>Takes a record out.</summary>
	public static void UpdateOrderRecords(string removeItem)
	{
		if (GetAllOrders() is { } orders)
			Write([.. orders.Where(o => o != removeItem)]);
	}

	static void Write(string[] records) => SafeFile.Write(RecordFile, string.Concat(records.Select(static r => r + ";")));
}
