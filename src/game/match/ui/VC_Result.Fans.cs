using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Shows how many fans the player has gained or lost in the match, and how much energy the next match costs.
public sealed partial class VC_Result
{
	const float CountTime = 4;

	/// <summary>
	/// The text with the gained or lost fans floats upwards and stops this far below the player's total number of fans, in canvas units.
	/// </summary>
	const float FlowEndOffset = 17;

	Text? myFansText, oppFansText;
	Node? myFlow, oppFlow, energyPanel;
	Text? healthPoint;
	Slider? energySlider;
	float beforeMyPlayerFans;

	static uint MyFans => Data.MyPlayerMsg?.BasicData?.Fans ?? 0;

	static uint MyEnergy => Data.MyPlayerMsg?.BasicData?.Energy ?? 0;

	static float EnergyShare(float energy) => Data.myTotalHealthPoint > 0 ? energy / Data.myTotalHealthPoint : 0;

	void PrepareFans()
	{
		var board = ScoreBoard.Instance?.Node;
		myFansText = board?.FindChildRecursive("MyScore/myFans/MyFansText")?.Get<Text>();
		oppFansText = board?.FindChildRecursive("OppScore/oppFans/OppFansText")?.Get<Text>();
		myFlow = myFansText?.Node.Parent!.Child("Flow");
		oppFlow = oppFansText?.Node.Parent!.Child("Flow");
		myFansText?.Value = $"{MyFans}";
		oppFansText?.Value = $"{Data.OppPlayerMsg?.BasicData?.Fans}";
		beforeMyPlayerFans = MyFans;
		myFlow.SetShown(false);
		oppFlow.SetShown(false);
	}

	/// <summary>
	/// Stores both players' new numbers of fans in their profiles. Calculates the new number for a robot opponent, because the server doesn't.
	/// </summary>
	/// <returns>How many fans the local player has gained, or a negative number if they have lost fans</returns>
	int UpdateFans(uint myNewFans, uint oppNewFans, bool hasOpponentWon)
	{
		var oldFans = MyFans;
		if (Data.OppPlayerMsg?.BasicData is { } opp)
			opp.Fans = opp.IsRobot
				? (uint)Math.Max(0, (int)opp.Fans + CalFansByMatchResult(hasOpponentWon ? 1 : 0, (int)opp.Fans, (int)oldFans))
				: oppNewFans;
		if (Data.MyPlayerMsg?.BasicData is { } me)
			me.Fans = myNewFans;
		return (int)myNewFans - (int)oldFans;
	}

	/// <summary>Calculates how many fans a player gains or loses in a match.</summary>
	/// <param name="result">The result of this player: 1 for a win, 0 for a defeat</param>
	public static int CalFansByMatchResult(int result, int myFans, int oppFans) =>
		FansRule.GetFansChange(result == 1, myFans, oppFans, Data.AllStadiumsData.Stadiums.ElementAtOrDefault(Data.enterStadiumId - 1));

	void AnimateText(int gain)
	{
		if (myFansText == null)
			return;
		var change = MyFans - beforeMyPlayerFans;
		if (change > 0)
			ViewStartCourtine(MyFansTextAni(change));
		else
			myFansText.Value = $"{MyFans}";
		if (myFlow != null && gain != 0)
			FloatGain(myFlow, gain);
	}

	IEnumerator MyFansTextAni(float change)
	{
		for (var time = 0f; time < CountTime; time += Clock.Delta)
		{
			myFansText!.Value = ((int)(beforeMyPlayerFans + change * time / CountTime)).ToString(CultureInfo.InvariantCulture);
			yield return null;
		}
		myFansText!.Value = $"{MyFans}";
	}

	void FloatGain(Node flow, int gain)
	{
		flow.Get<Text>()?.Value = gain >= 1 ? $"+{gain}" : $"{gain}";
		flow.Active = true;
		var group = flow.GetOrAdd<CanvasGroup>();
		group.Alpha = 0;
		Tween.Fade(group, 1, 0.5f);
		if (flow.Parent!.Child("MyDownPos") is { } start)
			flow.LocalPosition = start.LocalPosition;
		Tween.Move(flow, myFansText!.Node.LocalPosition with { X = flow.LocalPosition.X } - new Vector3(0, FlowEndOffset, 0), CountTime);
		RegisterTimer(CountTime / 2, () => Tween.Fade(group, 0, CountTime / 2));
	}

	void HideFansFlow()
	{
		foreach (var flow in new[] { myFlow.Live(), oppFlow.Live() })
			if (flow != null)
			{
				Tween.KillAll(flow);
				flow.Active = false;
			}
	}

	// Energy

	void PrepareEnergy()
	{
		energyPanel = Node.FindChildRecursive("Health");
		healthPoint = Node.Get<Text>("HealthPoint");
		energySlider = Node.Get<Slider>("EnergySlider");
		ShowEnergy(MyEnergy);
		this.SetShown("HealthPointAni", false);
		energyPanel.SetShown(false);
	}

	void ShowEnergy(float energy)
	{
		healthPoint?.Value = $"{energy:f0}";
		if (energySlider != null)
			energySlider.Value = EnergyShare(energy);
	}

	void ShowNewEnergy()
	{
		if (uint.TryParse(healthPoint?.Value, out var shownEnergy) && shownEnergy < MyEnergy)
			SoundsManger.Instance.Play(SoundID.Staminaup, false, false);
		ShowEnergy(MyEnergy);
	}

	void PlayHealthPointAni()
	{
		var energyCost = Node.FindChildRecursive("HealthPointAni");
		energyPanel.SetShown(true);
		energyCost.SetShown(true);
		energySlider?.Node.SetShown(true);
		ShowEnergy(MyEnergy);
		var energyLeft = Math.Max(0, (float)MyEnergy - 1);
		RegisterTimer(0.5f, () =>
		{
			healthPoint?.Value = $"{energyLeft:f0}";
			if (energySlider is { } slider)
				Tween.Value(slider.Value, EnergyShare(energyLeft), 1, v => slider.Value = v, slider.Node);
			if (energyCost != null)
				Tween.Move(energyCost, energyCost.LocalPosition + new Vector3(0, 120, 0), 0.8f).OnDone(() => energyCost.Active = false);
		});
	}
}
