/*
 * Checks how the server and the desktop client read their settings. The first test starts a host
 * on an in-memory network and reads its configuration over HTTP, while the other two compare
 * parsed command lines with a short text. In both of those, an expected null stands for rejected
 * input: the server's parser throws, whereas the client's leaves its server address null.
 */
using System.Text;
using System.Text.Json;
using Base;
using Desktop;
using Server;

namespace Tests;

public class OptionTests
{
	[Theory]
	[InlineData(false, false, "data")]
	[InlineData(true, false, "data-sandbox")]
	[InlineData(false, true, "data-debug")]
	public void Sandbox_and_debug_servers_use_separate_data_folders(bool sandbox, bool debug, string folder)
	{
		Assert.Equal(folder, ServerOptions.DefaultFolder("data", sandbox, debug));

		var data = Directory.CreateTempSubdirectory("penalty-server-");
		MemoryNetwork network = new();
		// The explicit temporary folder keeps the host away from the default folders compared
		// above.
		ServerOptions options = new(data.FullName, ServerUnderTest.ContentFolder) { Sandbox = sandbox, Debug = debug };
		using (ServerHost host = new(options, network, new ServerClock()))
		{
			var pipe = network.Connect("127.0.0.1", host.ContentPort);
			// The empty line ends the HTTP request, which the single step below must answer.
			pipe.Write("GET /config/config.json HTTP/1.1\r\n\r\n"u8);
			host.Step();
			var answer = new byte[2000];
			var text = Encoding.UTF8.GetString(answer, 0, pipe.Read(answer));
			// Skips the status line and headers by starting at the first brace. An answer without
			// one makes the slice throw, which fails the test.
			var config = JsonDocument.Parse(text[text.IndexOf('{')..]).RootElement;
			Assert.Equal((sandbox, debug), (config.GetProperty("sandbox").GetBoolean(), config.GetProperty("debug").GetBoolean()));
		}
		// Comes after the using block, because the host must have released its files first.
		data.Delete(recursive: true);
	}

	/// <summary>If only some of the ports are set, the server chooses free ones for the others, which is what port 0 stands for.</summary>
	[Theory]
	[InlineData("--sandbox", "0.0.0.0 7001 7002 7003 sandbox")]
	[InlineData("--host 192.168.1.20 --login-port 8001", "192.168.1.20 8001 0 0")]
	[InlineData("--game-port 8002 --content-port 8003", "0.0.0.0 0 8002 8003")]
	[InlineData("--host pc", null)]
	[InlineData("--login-port 80000", null)]
	[InlineData("--login-port", null)]
	[InlineData("--data --sandbox", null)]
	[InlineData("--sandox", null)]
	public void The_server_reads_its_options_and_rejects_invalid_ones(string arguments, string? expected)
	{
		if (expected == null)
		{
			// Passes only for exactly this exception type, not for a derived one.
			Assert.Throws<FormatException>(Read);
			return;
		}
		var options = Read();
		// Unset ports are 7001 to 7003 only if no port is given. With just "--login-port 8001",
		// the other two become 0.
		Assert.Equal(expected, $"{options.Host} {options.LoginPort} {options.GamePort} {options.ContentPort}{(options.Sandbox ? " sandbox" : "")}");

		ServerOptions Read() => CommandLine.Parse(arguments.Split(' '));
	}

	/// <summary>
	/// Unlike the server's options, a missing port here doesn't become 0: "pc.home" alone gets 7001
	/// and 7003. An address with its own port needs a content port too, so "pc:8001" alone gives
	/// null. The positional pattern doesn't match null, which selects the null branch.
	/// </summary>
	[Theory]
	[InlineData("--server pc.home", "pc.home 7001 7003")]
	[InlineData("--server 192.168.1.20 --content-port 8003", "192.168.1.20 7001 8003")]
	[InlineData("--server pc:8001 --content-port 8003", "pc 8001 8003")]
	[InlineData("--server fd00::2", "[fd00::2] 7001 7003")]
	[InlineData("--server [fd00::2]:8001 --content-port 8003", "[fd00::2] 8001 8003")]
	[InlineData("--server pc:8001", null)]
	[InlineData("--server pc:80000 --content-port 8003", null)]
	[InlineData("--server pc --content-port x", null)]
	[InlineData("--server http://pc", null)]
	public void A_server_address_without_ports_uses_the_default_ports(string arguments, string? address) =>
		Assert.Equal(address,
			new Arguments(arguments.Split(' ')).Server is var (host, port, contentPort) ? $"{host} {port} {contentPort}" : null);
}
