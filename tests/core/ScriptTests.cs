/*
 * Runs one Lua script in two components and checks that each has its own variables, while changes
 * to Lua's shared tables are visible to all. The script is written to a temporary bundle folder,
 * which must be registered before LoadScript is called.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class ScriptTests
{
	sealed class Scripted : LuaBehaviour
	{
		protected override string GetFilePath() => filePath;

		public object? Value(string name) => scriptEnv?[name];
	}

	[Fact]
	public void Each_Lua_script_has_its_own_variables()
	{
		using var game = new CoreUnderTest();
		Directory.CreateDirectory(Path.Combine(game.Folder, "bundle", "Lua"));
		File.WriteAllText(Path.Combine(game.Folder, "bundle", "Lua", "Count.lua"), """
			count = 0
			function Awake() mine = self end
			function Update() count = count + 1 end
			function OnDestroy() math.ended = (math.ended or 0) + 1 end
			""");
		ResourceManager.Instance.CacheAssetBundle("scripts", Path.Combine(game.Folder, "bundle"));
		var (firstScript, secondScript, withoutScript) = (LoadScript("Lua/Count"), LoadScript("Lua/Count"), LoadScript(""));
		game.RunFrames(2);
		// A disabled component gets no more updates, so its count stays at 2 while the other
		// reaches 2 + 3 = 5.
		secondScript.Enabled = false;
		game.RunFrames(3);
		Assert.Equal(5L, firstScript.Value("count"));
		Assert.Equal(2L, secondScript.Value("count"));
		Assert.Same(firstScript, firstScript.Value("mine"));
		Assert.Null(withoutScript.Value("count"));

		firstScript.Node.Destroy();
		// OnDestroy has to run before math.ended is read.
		game.Frame();
		using var global = LuaManager.Instance.luaEnv.Global;
		using var math = (LuaTable)global["math"]!;
		Assert.Equal(1L, math["ended"]);
		Assert.Null(global["count"]);
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// The path can only be set after the component was added, so the script runs in a copy that
	/// has the path from the start.
	/// </summary>
	static Scripted LoadScript(string path)
	{
		var node = new Node("Scripted");
		var scripted = node.Add<Scripted>();
		scripted.filePath = path;
		return node.Copy().Get<Scripted>()!;
	}
}
