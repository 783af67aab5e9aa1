using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Server;

/// <param name="Body">The content of the reply, or null to close the connection without a reply</param>
sealed record SandboxReply(string Type, byte[]? Body)
{
	static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

	public static SandboxReply NoAnswer { get; } = new("", null);

	public static SandboxReply Json(object value) => new("application/json", JsonSerializer.SerializeToUtf8Bytes(value, plain));

	public static SandboxReply Text(string text) => new("text/plain; charset=utf-8", Encoding.UTF8.GetBytes(text));

	/// <param name="html">The HTML page, in which all text from clients must already be encoded</param>
	public static SandboxReply Page(string html) => new("text/html; charset=utf-8", Encoding.UTF8.GetBytes(html));

	/// <summary>
	/// Returns the reply of a simulated service as JSON. If a developer has chosen an error for this reply in the control panel, returns
	/// the error instead.
	/// </summary>
	public static SandboxReply Json(SandboxAnswer answer, object value) => answer switch
	{
		SandboxAnswer.Lost => NoAnswer,
		SandboxAnswer.Refused => Json(new { refused = true }),
		_ => Json(value),
	};
}
