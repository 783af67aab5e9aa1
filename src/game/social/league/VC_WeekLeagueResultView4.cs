using System.Collections;
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The window with all leagues and the rewards for reaching them.</summary>
public sealed class VC_WeekLeagueResultView4 : UIWindowBase
{
	readonly Dictionary<int, Button> collectButtons = [];

	static DataCenter Data => DataCenter.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("BackBtn", null, CloseWindow);
		LeagueLadder ladder = new(Node, Fill);
		var (oldLevel, newLevel) = (Math.Max(Data.Login.lastLeagueLv, 1), Math.Max(Data.Login.playerLeagueLevel, 1));
		var isTutorialStep = Archive.GetLeagueGuideStep() == 2;
		var hasChangedLeague = !isTutorialStep && Archive.GetNeedShowLeagueImage() == 2;
		WindowStartCourtine(Show(ladder, hasChangedLeague ? oldLevel : newLevel, newLevel, hasChangedLeague));
		if (isTutorialStep)
		{
			Archive.SetLeagueIsGuideStep(3);
			// Show the hint below the title, because it could otherwise cover the player's own league at the bottom of the list.
			RegisterTimer(1, static () => Tutorial.ShowTip(Texts.HigherLeaguesPayMore, place: PromptStrip.Place.BelowTitle));
		}
	}

	void Fill(Node row, LeagueLevel league, LeagueLevel? lowerLeague)
	{
		var reached = league.Level <= Data.Login.MaxLeagueLv;
		var isCollected = reached && Data.Login.leagueLvRewardItems.Find(i => i.LeagueLv == league.Level) is null or { Getted: true };
		var (gem, collect) = (row.FindChildRecursive("Gem")!, row.Get<Button>("CollectButton")!);
		gem.Active = league.Gems > 0 && (isCollected || !reached);
		collect.Node.Active = league.Gems > 0 && reached && !isCollected;
		gem.Get<Image>("GemIcon")!.Gray = isCollected ? 1 : 0;
		gem.ReplaceText("GemNum", league.Gems.ToString(CultureInfo.InvariantCulture));
		collect.Node.ReplaceText("GemNum", $"+{league.Gems}");
		if (!reached)
			gem.Get<Button>()?.SetClick(static () => Tip(TextManager.Instance["TXT_League_UpgradeTip1"]));
		collectButtons[league.Level] = collect;
		collect.SetClick(() => RequestReward(league));
		row.Get<Button>()!.SetClick(() => Choose(league, lowerLeague));
	}

	static void Tip(string text) => Win_SystemTip.Open(text);

	static void Choose(LeagueLevel league, LeagueLevel? lowerLeague)
	{
		if (league.Level == Data.Login.playerLeagueLevel)
			ViewManager.Instance.SwitchView(ViewID.RankingView1);
		else if (lowerLeague != null)
			Tip(TextManager.Instance.Fill("TXT_League_UpgradeTip2", lowerLeague.Name, league.Name));
	}

	/// <summary>Requests the player's reward for reaching a new league from the server.</summary>
	void RequestReward(LeagueLevel league)
	{
		collectButtons[league.Level].Interactable = false;
		Game.Instance.SendExternalMsg(new GetLeagueLvReward { LeagueLv = (uint)league.Level });
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is not GetLeagueLvReward answer || LeagueLevel.Of((int)answer.LeagueLv) is not { } league)
			return;
		if (!answer.Succeeded)
		{
			collectButtons[league.Level].Node.Active = false;
			return;
		}
		ReceiveRewardHandler.Show([new(ECSIndexHelper.Instance.GetDiamondGlobalId(), league.Gems)], closeOther: true);
		Events.LeagueReached(league.Gems);
	}

	static IEnumerator Show(LeagueLadder ladder, int from, int to, bool hasChangedLeague)
	{
		yield return ladder.Show(from, to);
		if (hasChangedLeague)
			Archive.SetNeedShowLeagueImage(0);
	}
}
