using Zt4Proto;

namespace ZT4.Client;

/// <summary>Sets up the match in which a new player learns to shoot and to keep. The hub begins it, and whoever wants it again.</summary>
static class Lesson
{
	public static void Begin()
	{
		if (Player.GetMyPlayer() is not { } me || Player.GetOppPlayer() is not { } opponent)
			return;
		me.Node.Active = true;
		Game.Instance.GameMode = E_GAME_MODE.EGM_SHOOTING;
		Game.Instance.GameType = GAME_TYPE.GAME_GUID;
		DataCenter.Instance.OppPlayerMsg = opponent.Profile = new() { BasicData = new PlayerData { IsRobot = true, RobotGrade = 1 } };
		opponent.ChangeModel(EntityGenerator.Instance.GuideOppPlayer(), false);
		HeadSculpture.Instance?.CaptureMyPlayerHead();
		me.RecalBaseAbilities();
		opponent.RecalBaseAbilities();
		ViewManager.Instance.ShowWidget(WidgetID.ScoreBoard);
		ViewManager.Instance.SwitchView(ViewID.CourtPreview);
	}
}
