namespace Server;

/// <summary>Simulates a service that returns the caller's public IP address.</summary>
sealed class SandboxAddress() : SandboxPartner("address")
{
	public override SandboxReply? Handle(string action, SandboxQuery query) => action.Length == 0 ? SandboxReply.Page("203.0.113.7") : null;
}
