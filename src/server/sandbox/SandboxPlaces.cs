using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Server;

/// <summary>The pages that the game opens in the browser.</summary>
sealed class SandboxWebPage(string name) : SandboxPartner(name)
{
	public override SandboxReply? Handle(string deed, SandboxQuery words) =>
		deed.Length == 0 ? SandboxReply.Page($"<!doctype html><meta charset=\"utf-8\"><title>Test</title><h1>Test page: {WebUtility.HtmlEncode(Name)}</h1>") : null;
}

/// <summary>Tells callers their public address: one that belongs to nobody.</summary>
sealed class SandboxAddress() : SandboxPartner("address")
{
	public override SandboxReply? Handle(string deed, SandboxQuery words) => deed.Length == 0 ? SandboxReply.Page("203.0.113.7") : null;
}

/// <summary>Knows the province of every address. It is always the same one.</summary>
sealed class SandboxRegion() : SandboxPartner("region")
{
	public override SandboxReply? Handle(string deed, SandboxQuery words) => deed == "service/getIpInfo.php" ? SandboxReply.Json(new { region = "广东", ip = words["ip"] }) : null;
}

/// <summary>Hears through which advertisements players have come.</summary>
/// <param name="salt">shared with the game</param>
sealed class SandboxLinks(string salt) : SandboxPartner("links")
{
	public override IEnumerable<string> Describe(string deed, SandboxQuery words) => [$"link, signature {(IsSigned(words) ? "right" : "wrong")}: {words}"];

	public override SandboxReply? Handle(string deed, SandboxQuery words) => deed.Length == 0 ? SandboxReply.Json(new { heard = IsSigned(words) }) : null;

	bool IsSigned(SandboxQuery words) =>
		words["sign"] == Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(words["idfa"] + words["campaign"] + words["adsset"] + words["adsid"] + salt)));
}
