using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Server;

static class OwnAddress
{
	/// <summary>
	/// Returns the address at which other computers can reach this one. Prefers network interfaces with a gateway, because virtual
	/// interfaces usually have none.
	/// </summary>
	public static string Find(AddressFamily kind) => NetworkInterface.GetAllNetworkInterfaces()
		.Where(static i => i.OperationalStatus != OperationalStatus.Down && i.NetworkInterfaceType != NetworkInterfaceType.Loopback)
		.Select(static i => i.GetIPProperties())
		.OrderBy(static i => i.GatewayAddresses.Count == 0)
		.SelectMany(static i => i.UnicastAddresses)
		.FirstOrDefault(a => a.Address.AddressFamily == kind && !a.Address.IsIPv6LinkLocal)?.Address.ToString() ?? "localhost";
}
