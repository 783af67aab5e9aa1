using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Connects the career with the rest of the game: whether it's unlocked, how to start a level, and the messages from the server.
/// </summary>
public sealed partial class PVEManager : Singleton<PVEManager>, IGameMessageReceiver
{
	const int GuideOver = 5, FansWhenUnknown = 3000;

	/// <summary>How many fans the player needs to unlock the career.</summary>
	public static int UNLOCK_PVE_FANS => Application.TryGetConfigValue<int>("unlock_pve_fans", out var fans) ? fans : FansWhenUnknown;

	/// <summary>Whether the player has selected the career, but its tutorial hasn't explained the task board yet.</summary>
	public bool IsInPVEGuide() => Game.Instance.CurrSelectGameType == GAME_TYPE.GAME_PVE && ShowPVEGuide() is > 0 and < 4;

	/// <summary>Whether the career is enabled and contains levels.</summary>
	public static bool EnablePVE => GameConfigurations.Instance.GetMyBaseConfig<bool>("EnablePVE") && PVEServer.Instance.HasLevel();

	/// <summary>
	/// Whether the player still has too few fans to play the career. Once they have finished the career's tutorial, the number of fans no
	/// longer matters.
	/// </summary>
	public bool IsPVElocked() =>
		!PVEServer.Instance.localTest && ShowPVEGuide() != GuideOver && (DataCenter.Instance.MyPlayerMsg?.BasicData?.Fans ?? 0) < UNLOCK_PVE_FANS;

	/// <summary>Returns the current step of the career's tutorial, or 5 if there is nothing left to explain.</summary>
	public int ShowPVEGuide() => Archive.GetNeedPVEGuide() ? Archive.GetPVEGuide() : GuideOver;

	Routine? entering;

	/// <summary>Whether a career level is being loaded.</summary>
	public bool IsEntering => entering is { Done: false };

	/// <summary>Starts the selected career level, unless a career level is already loading or running.</summary>
	public void Play()
	{
		if (!IsEntering && Game.Instance.GameType != GAME_TYPE.GAME_PVE)
			entering = MonoHelper.StartRoutine(Enter());
	}

	static IEnumerator Enter()
	{
		// Players who open the career themselves don't need to be shown how to get there.
		if (Instance.ShowPVEGuide() == 0)
			Archive.SetPVEGuide(PVEServer.Instance.SelectBaseLevel == 1 ? 2 : GuideOver);
		yield return PVEServer.Instance.StartGame();
		// The level doesn't start if the connection was lost, or if the server refused to deduct the energy.
		if (Game.Instance.GameType != GAME_TYPE.GAME_PVE)
			yield break;
		PVEServer.Instance.recoverEnergyFlag = false;
		ViewManager.Instance.SwitchView(ViewID.PvePrepareView, true);
	}

	/// <summary>Leaves the career level because the player has no energy, so the server wouldn't pay any rewards.</summary>
	static void LeaveWithoutEnergy()
	{
		PVEServer.Instance.ForceFinishLevel();
		VC_PveBack.Open(static () => Win_PveEnergy.Open());
	}

	public void ReciveMessage(IMessage message)
	{
		var career = PVEServer.Instance;
		var isPlaying = Game.Instance.GameType == GAME_TYPE.GAME_PVE;
		switch (message)
		{
			// Don't update the player's attributes while a skill is changing them. They are updated before the next career task anyway.
			case PushPlayerDataMsg when isPlaying:
				if (!SkillManager.Instance.HasActiveSkills)
					career.ApplyPlayerData();
				break;
			case PveRestartLevelMsg answer: career.HandleRestartLevel(answer); break;
			case PveLevelRecordMsg record: career.LoadRecord(record); break;
			case PveConsumeEnergyMsg answer:
				career.HandleConsumeEnergy(answer);
				if (answer.ErrCode == 0)
					SoundsManger.Instance.Play(SoundID.Staminadown, false, false);
				else if (isPlaying)
					LeaveWithoutEnergy();
				break;
			case PveRefreshEnergyMsg answer: career.HandleRefreshEnergy(answer); break;
			case PveRecoverEnergyByAdsMsg answer: career.HandleRecoverEnergyByAds(answer); break;
			case PveResetEnergyMsg answer: career.HandleResetEnergy(answer); break;
			case PveGainEnergyMsg gain: career.GainEnergy(gain); break;
		}
	}
}
