using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The career as the rest of the game sees it: whether it is open, and its messages.</summary>
public sealed partial class PVEManager : Singleton<PVEManager>, IGameMessageReceiver
{
	const int GuideOver = 5, FansWhenUnknown = 3000;

	/// <summary>Fans that open the career.</summary>
	public static int UNLOCK_PVE_FANS => Application.TryGetConfigValue<int>("unlock_pve_fans", out var fans) ? fans : FansWhenUnknown;

	/// <summary>The first career levels are explained step by step.</summary>
	public bool IsInPVEGuide() => Game.Instance.CurrSelectGameType == GAME_TYPE.GAME_PVE && ShowPVEGuide() is > 0 and < 4;

	/// <summary>There is a career to play.</summary>
	public static bool EnablePVE => GameConfigurations.Instance.GetMyBaseConfig<bool>("EnablePVE") && PVEServer.Instance.HasLevel();

	/// <summary>The player has too few fans for the career. Once he has been shown round it stays open.</summary>
	public bool IsPVElocked() => !PVEServer.Instance.localTest && ShowPVEGuide() != GuideOver && (DataCenter.Instance.MyPlayerMsg?.BasicData?.Fans ?? 0) < UNLOCK_PVE_FANS;

	/// <summary>How far the career's guide is; 5 when there is nothing to guide.</summary>
	public int ShowPVEGuide() => Archive.GetNeedPVEGuide() ? Archive.GetPVEGuide() : GuideOver;

	Routine? entering;

	/// <summary>The way into a level takes a moment, in which no other can be chosen.</summary>
	public bool IsEntering => entering is { Done: false };

	/// <summary>Leads into the chosen level. It outlives the screen that asked.</summary>
	public void Play()
	{
		if (!IsEntering && Game.Instance.GameType != GAME_TYPE.GAME_PVE)
			entering = MonoHelper.StartRoutine(Enter());
	}

	static IEnumerator Enter()
	{
		// Who finds his own way need not be led there any more; only the first level still has something to tell.
		if (Instance.ShowPVEGuide() == 0)
			Archive.SetPVEGuide(PVEServer.Instance.SelectBaseLevel == 1 ? 2 : GuideOver);
		yield return PVEServer.Instance.StartGame();
		// The link may have broken meanwhile, or the server refused the energy.
		if (Game.Instance.GameType != GAME_TYPE.GAME_PVE)
			yield break;
		PVEServer.Instance.recoverEnergyFlag = false;
		ViewManager.Instance.SwitchView(ViewID.PvePrepareView, true);
	}

	/// <summary>Nobody plays for nothing, since nothing would be paid either.</summary>
	static void LeaveWithoutEnergy()
	{
		PVEServer.Instance.ForceFinishLevel();
		VC_PveBack.Open(static () => Win_PveEnergy.Open());
	}

	public void ReciveMessage(IMessage message)
	{
		var career = PVEServer.Instance;
		var playing = Game.Instance.GameType == GAME_TYPE.GAME_PVE;
		switch (message)
		{
			// Coins that a skill has cost must not end it. Each attempt measures him anew.
			case PushPlayerDataMsg when playing:
				if (!SkillManager.Instance.HasActiveSkills)
					career.ApplyPlayerData();
				break;
			case PveRestartLevelMsg answer: career.HandleRestartLevel(answer); break;
			case PveLevelRecordMsg record: career.LoadRecord(record); break;
			case PveConsumeEnergyMsg answer:
				career.HandleConsumeEnergy(answer);
				if (answer.ErrCode == 0)
					SoundsManger.Instance.Play(SoundID.Staminadown, false, false);
				else if (playing)
					LeaveWithoutEnergy();
				break;
			case PveRefreshEnergyMsg answer: career.HandleRefreshEnergy(answer); break;
			case PveRecoverEnergyByAdsMsg answer: career.HandleRecoverEnergyByAds(answer); break;
			case PveResetEnergyMsg answer: career.HandleResetEnergy(answer); break;
			case PveGainEnergyMsg gain: career.GainEnergy(gain); break;
		}
	}
}
