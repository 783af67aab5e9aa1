using System.Collections;
using Base;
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
		SdkLogManager.LogLoadingEvent("BootBegin");
		// Without its values the game would run and nothing in it would move right.
		if (!Try(static () => _ = GameConfigurations.Instance) || !Try(TextManager.Instance.Initial) || !Try(TipTextManager.Instance.Initial))
			yield break;
		SdkLogManager.LogLoadingEvent("TipTextManagageInitialOver");
		yield return StartRoutine(LoadAllScenes());
	}

	IEnumerator LoadAllScenes()
	{
		string[] names = [Constants.ArtSceneName, DesignSceneName, Constants.LogicSceneName];
		foreach (var (name, load) in names.Zip(Array.ConvertAll(names, Scenes.LoadAsync)))
		{
			yield return load;
			if (Scenes.Find(name) == null)
			{
				GiveUp($"The scene \"{name}\" cannot be loaded.");
				yield break;
			}
			LoadProgress.Instance.MoveForward();
		}
		Try(() =>
		{
			Dummys.Instance.Initial();
			SdkLogManager.LogLoadingEvent("LoadAllScenesOver");
			Leave();
		});
	}

	bool Try(Action step)
	{
		try
		{
			step();
			return true;
		}
		catch (Exception e)
		{
			GiveUp(e.Message);
			return false;
		}
	}

	/// <summary>The picture stays and says why. The table of texts may be what is broken, so its words stand in the scene.</summary>
	void GiveUp(string reason)
	{
		Log.Error($"The game cannot start: {reason}");
		GameProgram.Failure = reason;
		var failure = Node.Find("Failure")!;
		failure.Active = true;
		failure.Get<Text>("Reason")!.Value = reason;
		failure.Get<Button>("QuitButton")!.Clicked += Application.QuitGame;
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
