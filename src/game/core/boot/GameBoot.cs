using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Reads the texts, loads the stadium, the pitch and the logic scene, and hands over to the match object. A picture covers it all.</summary>
public sealed class GameBoot : Component
{
	const string FirstStadium = "Art01", DesignSceneName = "GameDesign";

	/// <summary>There during the start only.</summary>
	public static GameBoot Instance { get; private set; } = null!;

	protected override void OnCreated()
	{
		Instance = this;
		Constants.ArtSceneName = Constants.LastSceneName = FirstStadium;
		Node.Child("Load")!.Active = true;
	}

	public IEnumerator Boot()
	{
		// Without its values the game would run and nothing in it would move right.
		if (!GameConfigurations.Load())
		{
			GameProgram.WantsQuit = true;
			yield break;
		}
		SdkLogManager.LogLoadingEvent("BootBegin");
		TextManager.Instance.Initial();
		TipTextManager.Instance.Initial();
		SdkLogManager.LogLoadingEvent("TipTextManagageInitialOver");
		yield return StartRoutine(LoadAllScenes());
	}

	IEnumerator LoadAllScenes()
	{
		var loads = new[] { Constants.ArtSceneName, DesignSceneName, Constants.LogicSceneName }.Select(Scenes.LoadAsync).ToArray();
		foreach (var load in loads)
		{
			yield return load;
			LoadProgress.Instance.MoveForward();
		}
		Dummys.Instance.Initial();
		SdkLogManager.LogLoadingEvent("LoadAllScenesOver");
		Leave();
	}

	void Leave()
	{
		Game.Instance.Initial();
		SdkLogManager.LogLoadingEvent("GoToLoadView");
		Game.Instance.GoToLoadView();
	}

	/// <summary>The first view shows: the picture and the boot go.</summary>
	public void DestroyLoad() => Node.Destroy();
}
