/*
 * Covers separate helpers: encryption, version numbers, opening addresses, profile pictures, the
 * province lookup and the copying of content files, plus a rule for the source code itself. Tests
 * that need files prepare them in the temporary game's folder or a content folder within it before
 * calling the helper. The province lookup talks to a local listener that the test answers between
 * frames.
 */
using System.Text;
using System.Text.RegularExpressions;
using Engine;
using ZT4.Client;

namespace Tests;

public class ToolTests
{
	[Fact]
	public void An_encrypted_account_code_can_be_decrypted()
	{
		using var game = new CoreUnderTest();
		var folder = Path.Combine(game.Folder, "bundle");
		Directory.CreateDirectory(folder);
		File.WriteAllText(Path.Combine(folder, "transfer_key.txt"), "ab12");
		// The bundle with the key is cached before the first call, because the fixed cipher texts
		// below belong to this key.
		ResourceManager.Instance.CacheAssetBundle("key", folder);
		Assert.Equal("aNU3SlMxCXe+11ZafRkVEw==", Tool.Encrypt("token-1"));
		Assert.Equal("token-1", Tool.Decrypt("aNU3SlMxCXe+11ZafRkVEw=="));
		Assert.Equal("reKE7mS6Npg=", Tool.Encrypt(""));
		// Text that cannot be decrypted comes back unchanged instead of causing an exception.
		// "AAAA" is valid Base64, but it holds only three bytes.
		foreach (var plain in (string[])["token-1", "AAAA", "x=="])
			Assert.Equal(plain, Tool.Decrypt(plain));
	}

	[Theory]
	[InlineData("1.2.3.4", 10203)]
	[InlineData("2.10", 21000)]
	[InlineData("1.x", 0)]
	public void Version_strings_can_be_converted_to_numbers(string version, uint number) => Assert.Equal(number, Util.VersionStrToNum(version));

	[Fact]
	public void OpenUrl_refuses_to_open_files_and_programs()
	{
		var originalShell = Device.Shell;
		// The shell is static, so a new one is used here and the old one restored at the end. Its
		// Opened property stays null until an address gets through.
		Device.Shell = new();
		Device.OpenUrl("file:///bin/sh");
		Device.OpenUrl("calc.exe");
		Assert.Null(Device.Shell.Opened);
		Device.OpenUrl("https://example.org/a b");
		Assert.Equal("https://example.org/a%20b", Device.Shell.Opened!.AbsoluteUri);
		Device.Shell = originalShell;
	}

	[Theory]
	[InlineData("Icon_AvatarMale1", true)]
	[InlineData("../UI/Icons/Icon_AvatarMale1", false)]
	[InlineData("x/Icon_AvatarMale1", false)]
	[InlineData("https://pictures.example/77/picture?type=large", true)]
	[InlineData("https://pictures.example/78/picture?type=large", false)]
	public void Profile_pictures_can_be_loaded_from_files_or_from_the_cache(string name, bool isFound)
	{
		using var game = new CoreUnderTest();
		// The picture is cached under its name, 77. The address containing 77 therefore finds it,
		// while 78 does not. Names with a folder part are refused even if the file name exists.
		SpritePool.Instance.CahceHeadIconToDisk(CoordinateSysExt.ConvertToSprite(new Texture(4, 4) { Name = "77" })!);
		Texture? icon = null;
		SpritePool.Instance.SetHeadIcon(t => icon = t, name);
		Assert.Equal(isFound, icon != null);
	}

	[Theory]
	[InlineData("203.0.113.7\n", "{\"region\":\"北京\",\"city\":\"\"}", 2, "北京")]
	[InlineData("203.0.113.7", "{\"region\":\"Wales\",\"city\":\"\"}", 2, null)]
	[InlineData("1&x=2", "", 1, null)]
	public void Only_a_valid_IP_address_is_sent_to_the_service_that_looks_up_the_players_province(
		string addressResponse, string regionResponse, int requestCount, string? expected)
	{
		using var game = new CoreUnderTest();
		// Port 0 lets the system choose a free port, so the listener must exist before the
		// configuration can name it.
		using var service = GameProgram.Options.Network.Listen("127.0.0.1", 0);
		// With two dollar signs only double braces insert values, so the JSON braces stay literal.
		// The space between the last two braces keeps them from being read as the end of an
		// inserted value.
		VC_Load.ParseConfigFile($$"""{"partners":{"address":"http://127.0.0.1:{{service.Port}}/","region":"http://127.0.0.1:{{service.Port}}/"} }""");
		string? province = null;
		List<string> requestedPaths = [];
		Tool.FetchProvinceInfo(name => province = name);
		// Answers one connection per pass and then runs a frame so that the client can react. The
		// loop ends when Accept returns null.
		for (var buffer = new byte[500]; service.Accept() is { } caller; game.Frame())
			using (caller)
			{
				// The second word of an HTTP request line is the path.
				requestedPaths.Add(Encoding.ASCII.GetString(buffer, 0, caller.Read(buffer)).Split(' ')[1]);
				var response = requestedPaths.Count == 1 ? addressResponse : regionResponse;
				caller.Write(Encoding.UTF8.GetBytes("HTTP/1.0 200 OK\r\n\r\n" + response));
			}
		// After an invalid address only the first request may appear. The line break after the
		// valid address must not reach the second path.
		Assert.Equal(((string[])["/", "/service/getIpInfo.php?ip=203.0.113.7"])[..requestCount], requestedPaths);
		Assert.Equal(expected, province);
	}

	[Fact]
	public void Game_and_server_code_never_reads_the_system_clock_directly()
	{
		// Code that read the system clock itself would ignore the time set by tests. The search is
		// purely textual, so a mention in a comment or string counts too.
		var sources = Path.Combine(ServerUnderTest.ContentFolder, "..", "src");
		var readers = ((string[])["base", "engine", "protocol", "game", "server"])
			.SelectMany(part => Directory.EnumerateFiles(Path.Combine(sources, part), "*.cs", SearchOption.AllDirectories))
			.Where(file => Regex.IsMatch(File.ReadAllText(file),
				@"DateTime(Offset)?\.(Now|UtcNow|Today)\b|Environment\.TickCount|\bStopwatch\b|TimeZoneInfo\.Local\b|\.ToLocalTime\("));
		Nothing.In(readers);
	}

	[Fact]
	public void An_incomplete_copy_of_the_packed_content_files_is_completed_at_the_next_start()
	{
		using var game = new CoreUnderTest();
		Assets.Open(Directory.CreateDirectory(Path.Combine(game.Folder, "content")).FullName);
		File.WriteAllText(Path.Combine(Assets.Root, "files.txt"), "a/one.txt|0\ntwo.txt|0\n");
		Directory.CreateDirectory(Path.Combine(Assets.Root, "a"));
		File.WriteAllText(Path.Combine(Assets.Root, "a", "one.txt"), "1");
		Start();
		// The copied files.txt marks a complete copy. It must be missing while two.txt cannot be
		// copied, otherwise the next start would have no reason to continue.
		Assert.False(File.Exists(Util.DataPath + "files.txt"));
		File.WriteAllText(Path.Combine(Assets.Root, "two.txt"), "2");
		Start();
		Assert.Equal("2", File.ReadAllText(Util.DataPath + "two.txt"));
		Assert.True(File.Exists(Util.DataPath + "files.txt"));

		void Start()
		{
			// A new node stands for a new program start; destroying it lets the second call begin
			// with a fresh manager.
			var node = Node.Create("Update");
			node.Add<VersionUpdateManager>();
			game.RunFrames(8);
			node.Destroy();
		}
	}
}
