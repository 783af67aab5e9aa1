using System.Collections;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Leads the levels of the career in the game server's place.</summary>
public sealed class PVEServer : Singleton<PVEServer>, IServer, IFixedUpdate
{
	/// <summary>What a level costs, and the most that the player can have of it.</summary>
	public int energy, dailyEnergyMax;

	/// <summary>Energy has come back, and the player has not seen it yet.</summary>
	public bool recoverEnergyFlag;

	/// <summary>The stage of the road that the player has reached, and the one he wants to play.</summary>
	public int CurrBaseLevel = 1, SelectBaseLevel = 1;

	public bool AllLevelComplete() => false;

	public GameSceneManager.SceneName GetSceneByCurrLevel() => GameSceneManager.SceneName.Pve;

	/// <summary>A routine that leads into the chosen level.</summary>
	public IEnumerator StartGame()
	{
		yield break;
	}

	/// <summary>The level being played.</summary>
	public PveLevelSetting? CurrLevelInfo { get; set; }

	public bool NeedGoal => CurrLevelInfo?.mode is PveMode.Keeping or PveMode.Shooting;

	public bool NeedRobot() => CurrLevelInfo is { } level
		&& (level.mode == PveMode.Keeping || level.mode == PveMode.Shooting && !level.advancedSettings.Exists(static s => s.type == PveAdvancedModeType.Goal));

	/// <summary>Several balls are in play.</summary>
	public bool IsMultiBallMode() => Game.Instance.GameType == GAME_TYPE.GAME_PVE
		&& CurrLevelInfo?.levelType is PveLevelType.Keeping_Series or PveLevelType.Shooting_Series;

	/// <summary>What I send.</summary>
	public void ReceiveMyMsg(IMessage message)
	{
	}

	/// <summary>What the match hears.</summary>
	public void ReciveMessage(IMessage message)
	{
	}

	/// <summary>What the robot answers.</summary>
	public void ReceiveOppMsg(IMessage message)
	{
	}

	/// <summary>The game server counts what is used in a level too.</summary>
	public void RequestUseSkill(UseSkillMsg use) =>
		Connection.Instance.Send(new PveUseSkillMsg { UseSkillMsg = use, IsShooter = Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING });

	public void OnFixedUpdate()
	{
	}

	/// <summary>Ends a running level as lost.</summary>
	public void ForceFinishLevel() => CurrLevelInfo = null;

	/// <summary>A routine that leaves the career behind.</summary>
	public IEnumerator EndGame()
	{
		yield return null;
		Game.Instance.GameType = GAME_TYPE.GAME_QUICK_START;
		ViewManager.Instance.DestroyWidget(WidgetID.GW_PveBoard);
	}
}
