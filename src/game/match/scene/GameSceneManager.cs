using System.Collections;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Changes the stadium while the game runs, and dresses it with flags and flashing cameras.</summary>
public sealed partial class GameSceneManager : Singleton<GameSceneManager>, IGameMessageReceiver
{
	public enum SceneName
	{
		None, Start, Logic, GameDesign, Art01, Art02, Art03, Art04, Art05, Art06, Art07, Art08, Art09, Art10, Pve, PVE_SB, PVE_ST,
	}

	/// <summary>The present one's place in the list.</summary>
	public static int CurrentScene => Enum.TryParse<SceneName>(Constants.ArtSceneName, out var scene) ? (int)scene : 0;

	bool switching;

	public string SceneEnum2String(SceneName sceneName)
	{
		if (Enum.IsDefined(sceneName))
			return sceneName.ToString();
		Log.Error($"{sceneName} error");
		return "";
	}

	/// <param name="num">stadiums count from 1</param>
	public string StadiumNum2SceneString(int num) => SceneEnum2String(SceneName.Art01 + num - 1);

	public IEnumerator? SwitchArtScene(int stadiumNum) =>
		SceneName.Art01 + stadiumNum - 1 is >= SceneName.Art01 and <= SceneName.Art10 and var name ? SwitchArtScene(name) : null;

	public IEnumerator? SwitchArtScene(SceneName sceneName) => SceneEnum2String(sceneName) is { Length: > 0 } name ? SwitchArtScene(name) : null;

	/// <summary>Does it at once, without anybody waiting for it.</summary>
	public void SwitchArtSceneImmediate(SceneName sceneName)
	{
		if (SwitchArtScene(sceneName) is { } steps)
			MonoHelper.StartRoutine(steps);
	}

	/// <summary>
	/// A routine: the new stadium comes before the old one goes. Switches take turns, so that two at once do not load the
	/// same stadium twice. When there is no such stadium the present one stays.
	/// </summary>
	public IEnumerator SwitchArtScene(string sceneName)
	{
		yield return Wait.Until(() => !switching);
		if (sceneName == Constants.ArtSceneName)
			yield break;

		switching = true;
		try
		{
			if (LoadArt(sceneName) == null)
			{
				Log.Error($"Unknown scene {sceneName}");
				yield break;
			}
			MoveCurrentArtObjToLoic();
			var before = Constants.ArtSceneName;
			Constants.ArtSceneName = sceneName;
			Scenes.Unload(before);
			yield return null;

			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgSwitchScene).Put("preSceneName", before).Put("nowSceneName", sceneName));
		}
		finally
		{
			switching = false;
		}
	}

	/// <summary>Loads a stadium beside what is there, with everything in it shown.</summary>
	public static Node? LoadArt(string sceneName)
	{
		var scene = Scenes.Load(sceneName);
		MarkArt(scene);
		if (IsPveScene(sceneName))
			scene?.GetOrAdd<PveStadium>();
		return scene;
	}

	/// <summary>What a stadium brings along goes with it; what others put there later stays.</summary>
	internal static void MarkArt(Node? scene)
	{
		foreach (var thing in scene?.Children ?? [])
		{
			thing.Active = true;
			if (thing.Tag == "Untagged")
				thing.Tag = Tags.ArtObj;
		}
	}

	/// <summary>Saves what is not part of the stadium from going with it.</summary>
	public void MoveCurrentArtObjToLoic()
	{
		if (Scenes.Find(Constants.ArtSceneName) is not { } art || Scenes.Find(Constants.LogicSceneName) is not { } logic)
			return;
		foreach (var thing in art.Children.ToArray())
			if (thing.Tag != Tags.ArtObj)
				thing.SetParent(logic);
	}

	public static bool IsPveScene(string scene) => scene.Contains("PVE") || scene.Contains("Pve");

	/// <summary>Stadiums of one group share their seats.</summary>
	public static int GetDummy(string sceneName) => sceneName is "Art01" or "Art02" ? 1 : 2;
}
