using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// A corner of the hub, on its own node in the main view's template. The corners open after the hub itself, in the order in which
/// they stand there; each binds what lies below it and hears the messages by itself.
/// </summary>
public abstract class HubPart : ViewComponetBase
{
	static readonly PlayerData none = new();

	internal static PlayerData Me => DataCenter.Instance.MyPlayerMsg?.BasicData ?? none;

	protected static bool IsCurrent => ViewManager.Instance.CurrentViewID == ViewID.MainView;

	protected VC_MainMenu Hub => Node.GetAbove<VC_MainMenu>()!;

	protected T GetPart<T>() where T : HubPart => Hub.Node.GetBelow<T>()!;

	/// <summary>Which of the player's values the message says have changed.</summary>
	protected static IReadOnlyList<PLAYER_DATA> ChangedFields(IMessage message) =>
		message.OpCode() == OPCODE_GAME.MsgMyPlayerDateChanged ? ((ClientInnerMsg)message).Get<List<PLAYER_DATA>>("propties") ?? [] : [];

	protected void OnClick(string name, Action action) => Node.Get<Button>(name)?.SetClick(action);

	protected static string Format(uint value) => GetValueHelper.Instance.GetValue((int)value);

	/// <summary>Lays a widget where the camera sees a place of the scene.</summary>
	protected static void MoveToScenePoint(Node widget, Vector3 place)
	{
		if (CameraManager.Instance?.GetCamera(CameraManager.CameraType.Back3DCamera) is not { } camera)
			return;
		var at = camera.WorldToScreen(place);
		widget.Position = canvas!.ScreenToWorld(new(at.X, at.Y));
	}
}
