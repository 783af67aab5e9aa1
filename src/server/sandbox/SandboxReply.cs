using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Server;

/// <param name="Body">Null to close the connection without a response</param>
sealed record SandboxReply(string Type, byte[]? Body)
{
	static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

	public static SandboxReply NoAnswer { get; } = new("", null);

	public static SandboxReply Json(object value) => new("application/json", JsonSerializer.SerializeToUtf8Bytes(value, plain));

	public static SandboxReply Text(string text) => new("text/plain; charset=utf-8", Encoding.UTF8.GetBytes(text));

	/// <param name="html">The page; text from clients must already be encoded</param>
	public static SandboxReply Page(string html) => new("text/html; charset=utf-8", Encoding.UTF8.GetBytes(html));

	/// <summary>Returns a JSON reply without a signature, or the error that a developer has chosen in the control panel.</summary>
	public static SandboxReply Json(SandboxAnswer answer, object value) => answer switch
	{
		SandboxAnswer.Lost => NoAnswer,
		SandboxAnswer.Refused => Json(new { refused = true }),
		_ => Json(value),
	};
}
