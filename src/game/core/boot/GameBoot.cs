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
		Constants.ArtSceneName = FirstStadium;
		Node.Child("Load")!.Active = true;
	}

	public void Begin() => StartRoutine(Boot(), StartupError.Show);

	static IEnumerator Boot()
	{
		SdkLogManager.LogLoadingEvent("BootBegin");
		// Without its values the game would run and nothing in it would move right.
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

	/// <summary>The first view shows: the picture and the boot go.</summary>
	public void DestroyLoad() => Node.Destroy();
}
