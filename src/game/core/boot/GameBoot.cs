using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Loads everything the game needs to start, while the player sees the loading screen.</summary>
public sealed class GameBoot : Component
{
	const string FirstStadium = "Art01", DesignSceneName = "GameDesign";

	/// <summary>The running boot process. Destroyed as soon as the first view is visible.</summary>
	public static GameBoot Instance { get; private set; } = null!;

	protected override void OnCreated()
	{
		Instance = this;
		Constants.ArtSceneName = FirstStadium;
		Node.Child("Load")!.Active = true;
	}

	public void Begin() => StartRoutine(Boot(), StartupError.Show);

	static IEnumerator Boot()
	{
		SdkLogManager.LogLoadingEvent("BootBegin");
		// Load the tuning values first, because the game can't move the ball or the players without them.
		_ = GameConfigurations.Instance;
		TextManager.Instance.Initial();
		TipTextManager.Instance.Initial();
		SdkLogManager.LogLoadingEvent("TipTextManagageInitialOver");

		string[] names = [Constants.ArtSceneName, DesignSceneName, Constants.LogicSceneName];
		foreach (var (name, load) in names.Zip(Array.ConvertAll(names, Scenes.LoadAsync)))
		{
			yield return load;
			if (Scenes.Find(name) == null)
				throw new InvalidDataException($"Can't load the scene \"{name}\".");
		}
		Dummys.Instance.Initial();
		SdkLogManager.LogLoadingEvent("LoadAllScenesOver");
		Game.Instance.Initial();
		SdkLogManager.LogLoadingEvent("GoToLoadView");
		Game.Instance.GoToLoadView();
	}

	/// <summary>Removes the loading screen when the first view is visible.</summary>
	public void DestroyLoad() => Node.Destroy();
}
