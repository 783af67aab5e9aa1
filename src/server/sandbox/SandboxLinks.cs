using System.Security.Cryptography;
using System.Text;

namespace Server;

/// <summary>Simulates a service that records which ads brought new players to the game.</summary>
/// <param name="salt">Secret that is shared with the client to sign requests</param>
sealed class SandboxLinks(string salt) : SandboxPartner("links")
{
	public override IEnumerable<string> Describe(string action, SandboxQuery query) =>
		[$"link, signature {(IsSigned(query) ? "right" : "wrong")}: {query}"];

	public override SandboxReply? Handle(string action, SandboxQuery query) =>
		action.Length == 0 ? SandboxReply.Json(new { heard = IsSigned(query) }) : null;

	bool IsSigned(SandboxQuery query)
	{
		var signed = query["idfa"] + query["campaign"] + query["adsset"] + query["adsid"] + salt;
		return query["sign"] == Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(signed)));
	}
}
