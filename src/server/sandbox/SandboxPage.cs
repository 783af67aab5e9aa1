using System.Net;
using System.Text;

namespace Server;

/// <summary>The web page on which developers see the requests to simulated services and choose the next response.</summary>
sealed class SandboxPage(SandboxPartner[] partners, SandboxShop shop, SandboxAnalytics analytics)
{
	const string Style = """
		<style>
		body { font: 15px/1.45 system-ui, sans-serif; margin: 2em auto; max-width: 70em; padding: 0 1em; color: #1c2733; background: #f4f6f8 }
		section { background: #fff; border-radius: 8px; padding: .8em 1.2em 1.2em; margin: 1em 0 }
		a { display: inline-block; padding: .2em .8em; border-radius: 5px; color: inherit; background: #e3e8ee; text-decoration: none }
		a.next { background: #1e7d46; color: #fff }
		pre { max-height: 24em; overflow: auto; background: #f4f6f8; padding: .6em; white-space: pre-wrap; overflow-wrap: anywhere }
		</style>
		""";

	/// <param name="action">
	/// The requested action: empty to show the control panel, or "answer" to set how a simulated service responds to its next request
	/// </param>
	public SandboxReply? Answer(string action, SandboxQuery query)
	{
		if (action.Length > 0)
		{
			if (Array.Find(partners, p => p.Name == query["partner"]) is not { } partner
				|| !Enum.TryParse<SandboxAnswer>(query["next"], out var next) || !Enum.IsDefined(next))
				return null;

			partner.NextAnswer = next;
			// This URL changes the next response of a simulated service. Redirect to the control panel, so that reloading the page doesn't
			// change the response again.
			return SandboxReply.Page("""<meta http-equiv="refresh" content="0; url=/sandbox/">""");
		}
		StringBuilder html = new($"<!doctype html><meta charset=\"utf-8\"><title>Sandbox</title>{Style}<h1>Sandbox</h1>");
		html.Append("<p>This server simulates all partner services, so no real money is charged. "
			+ "Choose how each service answers its next request. After that, it answers normally again.</p>");
		foreach (var partner in partners)
		{
			html.Append($"<section><h2>{partner.Name}</h2><p>Next answer: ");
			foreach (var answer in Enum.GetValues<SandboxAnswer>())
			{
				var style = partner.NextAnswer == answer ? "class=\"next\" " : "";
				html.Append($"<a {style}href=\"/sandbox/answer?partner={partner.Name}&next={answer}\">{answer.ToString().ToLowerInvariant()}</a> ");
			}
			html.Append("</p>");
			Write(html, partner.RequestLog.Reverse());
			if (partner == shop)
				Write(html.Append("<h3>Orders</h3>"), shop.Orders.Reverse()
					.Select(static o => $"{o.Time}  {o.Product}  {o.Id}  buyer {o.Buyer}  {(o.Consumed ? "consumed" : "open")}"));
			if (partner == analytics)
				Write(html.Append("<h3>Remote settings: sandbox/settings.json in the data folder</h3>"), [analytics.Settings]);
			html.Append("</section>");
		}
		return SandboxReply.Page(html.ToString());
	}

	/// <summary>Adds log lines to the page. They are encoded as HTML, because clients can send any text.</summary>
	static void Write(StringBuilder html, IEnumerable<string> lines) =>
		html.Append("<pre>").Append(WebUtility.HtmlEncode(string.Join('\n', lines))).Append("</pre>");
}
