/*
 * Requests the simulated shop and analytics pages from the content server over in-memory
 * connections. Each call of Ask starts a new host on the folder of the test and stops it
 * afterwards, so two calls in one test act as a restart with the same data. The purchase test with
 * several buyers runs its own host instead, because its requests must arrive together.
 */
using System.Text;
using System.Text.Json;
using Base;
using Server;

namespace Tests;

public sealed class SandboxTests : IDisposable
{
	readonly string folder = Directory.CreateTempSubdirectory("penalty-sandbox-").FullName;

	public void Dispose() => Directory.Delete(folder, recursive: true);

	/// <summary>Requests several addresses from the content server. An answer is empty if the server closed the connection.</summary>
	string[] Ask(bool sandbox, params string[] addresses)
	{
		MemoryNetwork network = new();
		using ServerHost host = new(new(folder, ServerUnderTest.ContentFolder) { Sandbox = sandbox }, network, new ServerClock());
		// The spread runs each Fetch here, while the host still exists. A lazy sequence would only
		// run after the host is disposed.
		return [.. addresses.Select(Fetch)];

		string Fetch(string address)
		{
			using var pipe = network.Connect("127.0.0.1", host.ContentPort);
			pipe.Write(CreateRequest(address));
			for (var i = 0; i < 3; i++)
				host.Step();
			var answer = new byte[1 << 16];
			return Encoding.UTF8.GetString(answer, 0, pipe.Read(answer));
		}
	}

	static byte[] CreateRequest(string address) => Encoding.ASCII.GetBytes($"GET {address} HTTP/1.0\r\n\r\n");

	[Fact]
	public void Many_simultaneous_sandbox_purchases_do_not_block_the_server()
	{
		MemoryNetwork network = new();
		using ServerHost host = new(new(folder, ServerUnderTest.ContentFolder) { Sandbox = true }, network, new BusyClock());
		List<IPipe> buyers = [.. Enumerable.Range(0, 5).Select(_ => network.Connect("127.0.0.1", host.ContentPort))];
		// All five requests are written before the server runs, so a single step finds them all
		// waiting.
		for (var i = 0; i < buyers.Count; i++)
			buyers[i].Write(CreateRequest($"/sandbox/shop/pay?buyer={i}&attempt=1&product=gempack_1"));
		var answer = new byte[1 << 16];

		host.Step();
		// The slow clock lets one step answer only one or two buyers. Reading an answer also
		// removes its buyer, so the last check covers just those who still wait.
		Assert.InRange(buyers.RemoveAll(b => b.Read(answer) > 0), 1, 2);
		for (var i = 0; i < 15; i++)
			host.Step();
		Assert.All(buyers, b => Assert.True(b.Read(answer) > 0));
	}

	/// <summary>A clock that advances whenever it is read, as if the server were slow.</summary>
	sealed class BusyClock : TimeProvider
	{
		long looks;

		public override long TimestampFrequency => 1000;

		/// <summary>
		/// With 1000 ticks per second, each reading takes 2 milliseconds.
		/// </summary>
		public override long GetTimestamp() => looks += 2;
	}

	/// <summary>
	/// Skips the HTTP headers by starting at the first brace. Without any receipt, the index fails
	/// and so does the test.
	/// </summary>
	static JsonElement Receipt(string answer) => JsonDocument.Parse(answer[answer.IndexOf('{')..]).RootElement.GetProperty("receipts")[0];

	[Fact]
	public void The_sandbox_with_simulated_services_is_not_available_by_default() =>
		Assert.All(Ask(false, "/sandbox/", "/sandbox/shop/pay?buyer=a&attempt=1&product=gempack_1"),
			static a => Assert.StartsWith("HTTP/1.1 404", a));

	[Fact]
	public void Undelivered_sandbox_purchases_are_kept_after_a_restart()
	{
		const string Pay = "/sandbox/shop/pay?buyer=a&attempt=1&product=gempack_1", Open = "/sandbox/shop/open?buyer=";
		// The first payment gets no answer, and repeating the same attempt returns its receipt.
		var first = Ask(true, "/sandbox/answer?partner=shop&next=Lost", Pay, Pay);
		Assert.Empty(first[1]);
		// The data property is a string that contains JSON itself, so it is parsed separately.
		var order = JsonDocument.Parse(Receipt(first[2]).GetProperty("data").GetString()!).RootElement.GetProperty("orderId").GetString();

		// The order survives the restart and belongs to buyer a: b neither sees nor consumes it,
		// and it is gone once a has consumed it.
		var second = Ask(true, Open + "a", Open + "b", "/sandbox/shop/consume?buyer=b&token=" + order,
			"/sandbox/shop/consume?buyer=a&token=" + order, Open + "a");
		Assert.Equal(order, JsonDocument.Parse(Receipt(second[0]).GetProperty("data").GetString()!).RootElement.GetProperty("orderId").GetString());
		Assert.All(new[] { second[1], second[4] }, static a => Assert.EndsWith("""{"receipts":[]}""", a));
		Assert.EndsWith("""{"consumed":false}""", second[2]);
	}

	[Fact]
	public void The_web_page_of_the_simulated_services_escapes_HTML_in_requests_from_clients()
	{
		// The analytics request stores an encoded script tag, which the page at index 1 then
		// displays.
		var page = Ask(true, "/sandbox/analytics/count?lines=%3Cscript%3Ealert(1)%3C%2Fscript%3E", "/sandbox/")[1];
		Assert.Contains("&lt;script&gt;alert(1)", page);
		Assert.DoesNotContain("<script", page);
	}
}
