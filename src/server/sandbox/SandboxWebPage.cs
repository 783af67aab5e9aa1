using System.Net;

namespace Server;

/// <summary>Shows a test page in place of an external web page that the game opens in the browser.</summary>
sealed class SandboxWebPage(string name) : SandboxPartner(name)
{
	public override SandboxReply? Handle(string action, SandboxQuery query) =>
		action.Length == 0
			? SandboxReply.Page($"<!doctype html><meta charset=\"utf-8\"><title>Test</title><h1>Test page: {WebUtility.HtmlEncode(Name)}</h1>")
			: null;
}
