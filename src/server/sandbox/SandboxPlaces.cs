using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Server;

/// <summary>A test page in place of a web page that the client opens in the browser.</summary>
sealed class SandboxWebPage(string name) : SandboxPartner(name)
{
	public override SandboxReply? Handle(string deed, SandboxQuery words) =>
		deed.Length == 0 ? SandboxReply.Page($"<!doctype html><meta charset=\"utf-8\"><title>Test</title><h1>Test page: {WebUtility.HtmlEncode(Name)}</h1>") : null;
}

/// <summary>Simulates a service that returns the caller's public IP address. The address is always the same.</summary>
sealed class SandboxAddress() : SandboxPartner("address")
{
	public override SandboxReply? Handle(string deed, SandboxQuery words) => deed.Length == 0 ? SandboxReply.Page("203.0.113.7") : null;
}

/// <summary>Simulates a service that returns the province of an IP address. The province is always the same.</summary>
sealed class SandboxRegion() : SandboxPartner("region")
{
	public override SandboxReply? Handle(string deed, SandboxQuery words) => deed == "service/getIpInfo.php" ? SandboxReply.Json(new { region = "广东", ip = words["ip"] }) : null;
}

/// <summary>Simulates a service that records which ads brought new players to the game.</summary>
/// <param name="salt">Secret that is shared with the client to sign requests</param>
sealed class SandboxLinks(string salt) : SandboxPartner("links")
{
	public override IEnumerable<string> Describe(string deed, SandboxQuery words) => [$"link, signature {(IsSigned(words) ? "right" : "wrong")}: {words}"];

	public override SandboxReply? Handle(string deed, SandboxQuery words) => deed.Length == 0 ? SandboxReply.Json(new { heard = IsSigned(words) }) : null;

	bool IsSigned(SandboxQuery words) =>
		words["sign"] == Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(words["idfa"] + words["campaign"] + words["adsset"] + words["adsid"] + salt)));
}
