namespace Server;

/// <summary>Simulates a service that finds the province of an IP address.</summary>
sealed class SandboxRegion() : SandboxPartner("region")
{
	public override SandboxReply? Handle(string action, SandboxQuery query) =>
		action == "service/getIpInfo.php" ? SandboxReply.Json(new { region = "广东", ip = query["ip"] }) : null;
}
