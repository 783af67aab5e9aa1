using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Reads the texts, loads the stadium, the pitch and the logic scene, and hands over to the match object. A picture covers it all.</summary>
public sealed class GameBoot : Component
{
	const string DesignSceneName = "GameDesign";

	Node loadObj = null!, loadCamera = null!;

	/// <summary>There during the start only.</summary>
	public static GameBoot Instance { get; private set; } = null!;

	protected override void OnCreated()
	{
		Instance = this;
		loadObj = Node.Child("Load")!;
		loadCamera = Node.Child("LoadCamera")!;
		loadObj.Active = loadCamera.Active = true;
	}

	public IEnumerator Boot()
	{
		TextManager.Instance.Initial();
		TipTextManager.Instance.Initial();
		yield return StartRoutine(LoadAllScenes());
	}

	public IEnumerator LoadAllScenes()
	{
		var loads = new[] { Constants.ArtSceneName, DesignSceneName, Constants.LogicSceneName }.Select(Scenes.LoadAsync).ToArray();
		foreach (var load in loads)
		{
			yield return load;
			LoadProgress.Instance.MoveForward();
		}
		Dummys.Instance.Initial();
		Leave();
	}

	public void Leave()
	{
		Game.Instance.Initial();
		Game.Instance.GoToLoadView();
	}

	/// <summary>The first view shows: the picture and this component go.</summary>
	public void DestroyLoad()
	{
		loadObj.Destroy();
		loadCamera.Destroy();
		Destroy();
	}
}
