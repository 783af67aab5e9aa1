using System.Collections.Concurrent;
using System.Text.Json;
using Engine;
using ZT4.Client;

namespace Desktop;

/// <summary>
/// Describes the window's content to another program, such as an automated test. Each line on the standard input is answered with a <see
/// cref="WindowReport"/> in JSON. If the line contains a file name, a screenshot is saved there as PNG.
/// </summary>
sealed class WindowReporter
{
	readonly ConcurrentQueue<string> requests = [];
	string? request;

	public WindowReporter() => new Thread(() =>
	{
		while (Console.ReadLine() is { } line)
			requests.Enqueue(line);
	})
	{ IsBackground = true, Name = "window reporter" }.Start();

	/// <summary>
	/// Reads the next request from another program, such as an automated test, for a report on the window's content. Returns the file name for
	/// a screenshot if the program also wants one, otherwise null. Call this before drawing a frame.
	/// </summary>
	public string? ReadRequest() => requests.TryDequeue(out request) && request != "" ? request : null;

	public void Respond()
	{
		if (request != null)
			Console.WriteLine(JsonSerializer.Serialize(new WindowReport(Screen.Width, Screen.Height, ViewManager.Instance.CurrentViewID,
				DescribeWidgets(), DescribeTutorialTarget(), DescribeRound())));
	}

	static WindowReport.Widget[] DescribeWidgets() => [.. ClickTargets.Visible().Where(n => n.Rect != null).Select(Describe)];

	static WindowReport.Widget? DescribeTutorialTarget() =>
		ViewManager.Instance.TryGetWindow<FingerGuide>() is { BlocksClicks: true } finger ? Describe(finger.Target) : null;

	static WindowReport.Widget Describe(Node node)
	{
		var middle = ClickTargets.Center(node);
		return new(node.Name, (int)middle.X, Screen.Height - (int)middle.Y,
			node.Get<IPointerClick>() != null && ClickTargets.CanClick(node), node.Get<Text>()?.DisplayedText);
	}

	static WindowReport.Play? DescribeRound()
	{
		if (ViewManager.Instance.CurrentViewID != ViewID.GameView7 || FrameManager.Instance.Replaying
			|| Player.GetMyPlayer() is not { } me || Ball.GetBall() is not { } ball || CameraManager.Instance?.ShootCamera is not { } camera)
			return null;
		var at = camera.WorldToScreen(ball.Node.Position);
		return new(!me.IsKeeper, me.haveOperateChance, (int)FrameManager.Instance.FrameId, (int)at.X, Screen.Height - (int)at.Y);
	}
}
