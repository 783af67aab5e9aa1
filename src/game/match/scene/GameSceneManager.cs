using System.Collections;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Switches between stadiums while the game is running, and adds flags and flashing cameras to the spectators.</summary>
public sealed partial class GameSceneManager : Singleton<GameSceneManager>, IGameMessageReceiver
{
	public enum SceneName
	{
		None, Start, Logic, GameDesign, Art01, Art02, Art03, Art04, Art05, Art06, Art07, Art08, Art09, Art10, Pve, PVE_SB, PVE_ST,
	}

	/// <summary>The current stadium, as the integer value of its <see cref="SceneName"/>.</summary>
	public static int CurrentScene => Enum.TryParse<SceneName>(Constants.ArtSceneName, out var scene) ? (int)scene : 0;

	bool isSwitching;

	public string SceneEnum2String(SceneName sceneName)
	{
		if (Enum.IsDefined(sceneName))
			return sceneName.ToString();
		Log.Error($"{sceneName} error");
		return "";
	}

	/// <param name="num">The number of the stadium, starting at 1</param>
	public string StadiumNum2SceneString(int num) => SceneEnum2String(SceneName.Art01 + num - 1);

	public IEnumerator? SwitchArtScene(int stadiumNum) =>
		SceneName.Art01 + stadiumNum - 1 is >= SceneName.Art01 and <= SceneName.Art10 and var name ? SwitchArtScene(name) : null;

	public IEnumerator? SwitchArtScene(SceneName sceneName) => SceneEnum2String(sceneName) is { Length: > 0 } name ? SwitchArtScene(name) : null;

	/// <summary>Starts switching to another stadium and returns immediately.</summary>
	public void SwitchArtSceneImmediate(SceneName sceneName)
	{
		if (SwitchArtScene(sceneName) is { } steps)
			MonoHelper.StartRoutine(steps);
	}

	/// <summary>
	/// A coroutine that switches the stadium, or keeps the current one if the new one doesn't exist. Simultaneous calls run one after the
	/// other, so that no stadium is loaded twice.
	/// </summary>
	public IEnumerator SwitchArtScene(string sceneName)
	{
		yield return Wait.Until(() => !isSwitching);
		if (sceneName == Constants.ArtSceneName)
			yield break;

		isSwitching = true;
		try
		{
			if (LoadArt(sceneName) == null)
			{
				Log.Error($"Unknown scene {sceneName}");
				yield break;
			}
			MoveCurrentArtObjToLoic();
			var oldScene = Constants.ArtSceneName;
			Constants.ArtSceneName = sceneName;
			Scenes.Unload(oldScene);
			yield return null;

			var notification = new ClientInnerMsg(OPCODE_GAME.MsgSwitchScene).Put("preSceneName", oldScene).Put("nowSceneName", sceneName);
			MessageDispatcher.Instance.DispatchMessage(notification);
		}
		finally
		{
			isSwitching = false;
		}
	}

	/// <summary>Loads a stadium in addition to the current one.</summary>
	public static Node? LoadArt(string sceneName)
	{
		var scene = Scenes.Load(sceneName);
		TagArtNodes(scene);
		if (IsPveScene(sceneName))
			scene?.GetOrAdd<PveStadium>();
		return scene;
	}

	/// <summary>Tags the stadium's own objects. They are removed together with the stadium, and all other objects stay.</summary>
	internal static void TagArtNodes(Node? scene)
	{
		foreach (var node in scene?.Children ?? [])
		{
			node.Active = true;
			if (node.Tag == "Untagged")
				node.Tag = Tags.ArtObj;
		}
	}

	/// <summary>
	/// Moves all objects except the stadium's own to another scene. Otherwise, they would be removed together with the stadium.
	/// </summary>
	public void MoveCurrentArtObjToLoic()
	{
		if (Scenes.Find(Constants.ArtSceneName) is not { } art || Scenes.Find(Constants.LogicSceneName) is not { } logic)
			return;
		foreach (var node in art.Children.ToArray())
			if (node.Tag != Tags.ArtObj)
				node.SetParent(logic);
	}

	public static bool IsPveScene(string scene) => scene.Contains("PVE") || scene.Contains("Pve");

	/// <summary>Returns which of the two lists of seat positions a stadium uses.</summary>
	public static int GetDummy(string sceneName) => sceneName is "Art01" or "Art02" ? 1 : 2;
}
