using System.Collections;
using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Base class for the pages on which the player selects a game mode or a stadium.</summary>
public abstract class VC_SelectView : ViewComponetBase
{
	/// <summary>
	/// How far the player's character is moved up, so that it isn't visible behind the cards. The hub moves it back to its usual place.
	/// </summary>
	static readonly Vector3 hiddenOffset = new(0, 1000, 0);

	string? requestedScene;
	string currentArt = "";
	bool isSwitchingScenes;

	protected bool Closed { get; private set; }

	static Camera? BackgroundCamera => CameraManager.Instance?.GetCamera(CameraManager.CameraType.Back3DCamera);

	protected Button BackButton => Node.Get<Button>("BackButton")!;

	public override bool EscKeyBack => BackButton.Enabled;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		CameraManager.Instance?.OpenCamera(CameraManager.CameraType.UICamera);
		if (myPlayer != null)
			myPlayer.Node.Position += hiddenOffset;
		BackButton.SetClick(OnBack);
		StartRoutine(SwitchScenes());
	}

	protected IEnumerator Blur()
	{
		yield return null;
		Tool.EnableBlur(BackgroundCamera);
	}

	/// <summary>
	/// Loads another stadium in the background. If several are requested while a stadium is loading, only the last request counts.
	/// </summary>
	public void SwitchStadium(string artScene)
	{
		if (!Closed && artScene != currentArt)
			requestedScene = currentArt = artScene;
	}

	protected void SwitchStadium(uint stadiumId) => SwitchStadium(GameSceneManager.Instance.StadiumNum2SceneString((int)stadiumId));

	IEnumerator SwitchScenes()
	{
		isSwitchingScenes = true;
		while (!Closed)
		{
			if (requestedScene is { } scene)
			{
				requestedScene = null;
				yield return GameSceneManager.Instance.SwitchArtScene(scene);
			}
			yield return null;
		}
		isSwitchingScenes = false;
	}

	/// <summary>Closes the view after a short delay, so that the player can see what they have selected.</summary>
	protected IEnumerator DelayClose()
	{
		Node.GetOrAdd<CanvasGroup>().Interactable = false;
		yield return Wait.Seconds(0.5f);
		OnBack();
	}

	public void OnBack()
	{
		if (Closed)
			return;
		Closed = true;
		BackButton.Interactable = false;
		StartRoutine(ReturnToHub());
	}

	IEnumerator ReturnToHub()
	{
		yield return Wait.Until(() => !isSwitchingScenes);
		yield return LoadSelectedScene();
		VC_MainMenu.Open(VC_MainMenu.OpenReason.FromStadiums);
	}

	protected virtual IEnumerator? LoadSelectedScene() => ViewManager.Instance.SwitchTourMatchScene();

	public override void OnClose()
	{
		base.OnClose();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgClosedMatchView));
		if (myPlayer?.GetModel() is { } model)
		{
			model.Active = true;
			myPlayer.SetAnimationClip(myPlayer.CurrentAnimationId);
		}
		Tool.DisableBlur(BackgroundCamera);
	}
}
