using System.Text;
using System.Text.Json;
using Base;
using Server;

namespace Tests;

public class OptionTests
{
	[Theory]
	[InlineData(false, false, "data")]
	[InlineData(true, false, "data-sandbox")]
	[InlineData(false, true, "data-debug")]
	public void A_server_with_other_rules_says_so_and_keeps_its_accounts_apart(bool sandbox, bool debug, string folder)
	{
		Assert.Equal(folder, ServerOptions.UsualFolder("data", sandbox, debug));

		var data = Directory.CreateTempSubdirectory("penalty-server-");
		MemoryNetwork network = new();
		using (ServerHost host = new(new(data.FullName, ServerUnderTest.ContentFolder) { Sandbox = sandbox, Debug = debug }, network, new ServerClock()))
		{
			var pipe = network.Connect("127.0.0.1", host.ContentPort);
			pipe.Write("GET /config/config.json HTTP/1.1\r\n\r\n"u8);
			host.Step();
			var answer = new byte[2000];
			var text = Encoding.UTF8.GetString(answer, 0, pipe.Read(answer));
			var told = JsonDocument.Parse(text[text.IndexOf('{')..]).RootElement;
			Assert.Equal((sandbox, debug), (told.GetProperty("sandbox").GetBoolean(), told.GetProperty("debug").GetBoolean()));
		}
		data.Delete(recursive: true);
	}
}
