using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Base class for the parts of the hub, for example the chat or the top bar. Each part is attached to its own node in the hub's template.
/// </summary>
public abstract class HubPart : ViewComponetBase
{
	static readonly PlayerData noPlayer = new();

	internal static PlayerData Me => DataCenter.Instance.MyPlayerMsg?.BasicData ?? noPlayer;

	protected static bool IsCurrent => ViewManager.Instance.CurrentViewID == ViewID.MainView;

	protected VC_MainMenu Hub => Node.GetAbove<VC_MainMenu>()!;

	protected T GetPart<T>() where T : HubPart => Hub.Node.GetBelow<T>()!;

	/// <summary>
	/// Returns which of the local player's values have changed, for example their coins or fans. Returns an empty list if the message is
	/// about something else.
	/// </summary>
	protected static IReadOnlyList<PLAYER_DATA> ChangedFields(IMessage message) =>
		message.OpCode() == OPCODE_GAME.MsgMyPlayerDateChanged ? ((ClientInnerMsg)message).Get<List<PLAYER_DATA>>("propties") ?? [] : [];

	protected void OnClick(string name, Action action) => Node.Get<Button>(name)?.SetClick(action);

	protected static string Format(uint value) => GetValueHelper.Instance.GetValue((int)value);

	/// <summary>Moves a UI element to the place where a point of the 3D scene appears on the screen.</summary>
	protected static void MoveToScenePoint(Node widget, Vector3 position)
	{
		if (CameraManager.Instance?.GetCamera(CameraManager.CameraType.Back3DCamera) is not { } camera)
			return;
		var screenPoint = camera.WorldToScreen(position);
		widget.Position = canvas!.ScreenToWorld(new(screenPoint.X, screenPoint.Y));
	}
}
