using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Animates the stake of a match. Before the match, both entry fees fly into the pot. Afterwards, the pot flies to the winner.
/// </summary>
public sealed class VC_CoinAni : Component
{
	const int CountSteps = 50;

	const float CountTime = 1.15f, FlightTime = 1;

	Node? matchView;
	Text? matchTotalCoinText;

	static DataCenter Data => DataCenter.Instance;

	protected override void OnStarted()
	{
		matchView = Node.FindChildRecursive("MatchView");
		matchTotalCoinText = matchView?.Get<Text>("MatchTotalCoinText");
		matchView.SetShown(false);
	}

	static void Write(Text? text, int value)
	{
		if (text.Live() != null)
			text!.Value = value.ToString(CultureInfo.InvariantCulture);
	}

	/// <summary>Moves both players' entry fees into the pot.</summary>
	public void StartCoinAnimation()
	{
		matchView.SetShown(true);
		var pot = 2 * Data.enterFee;
		StartRoutine(ChangeCoinValue(0, pot, CountTime, matchTotalCoinText));
		for (var i = 0; i < 9; i++)
		{
			Fly(matchView?.FindChildRecursive($"MyCoinIcon{i + 1}"), FindPath("MyPathPoint", 1, 8), i * 0.06f, null);
			Fly(matchView?.FindChildRecursive($"OppCoinIcon{i + 1}"), FindPath("OppPathPoint", 1, 8), i * 0.06f, _ => Write(matchTotalCoinText, pot));
		}
	}

	/// <summary>
	/// Lets coins fly from the pot to the winner of the match, then destroys this node. This is only an animation: the server pays the coins.
	/// </summary>
	public void PayOut(Text potText, Node winnerPortrait)
	{
		const int Coins = 10;
		StartRoutine(ChangeCoinValue(GamingManager.Instance.coinCount, 0, CountTime, potText));
		Vector3 from = potText.Node.Position, to = winnerPortrait.Position;
		var dip = new Vector3(0, Vector3.Distance(from, to) / 4, 0);
		for (var i = 1; i <= Coins; i++)
			Fly(Node.FindChildRecursive("MyCoinIcon1")?.Copy(Node), [from, (from + to) / 2 - dip, to], i * 0.06f,
				i < Coins ? static coin => coin.Destroy() : EmptyPot);

		void EmptyPot(Node last)
		{
			Write(potText, 0);
			Node.Destroy();
		}
	}

	Vector3[] FindPath(string name, int first, int count) =>
		[.. Enumerable.Range(first, count).Select(i => Node.FindChildRecursive(name + i)).OfType<Node>().Select(p => p.Position)];

	static void Fly(Node? coin, Vector3[] path, float delay, Action<Node>? onLanded)
	{
		if (coin == null || path.Length < 2)
			return;
		coin.Active = true;
		coin.Position = path[0];
		Tween.Run(FlightTime, t => coin.Position = GetCurvePoint(path, t), coin)
			.With(Ease.InOut).After(delay).OnDone(() => onLanded?.Invoke(coin));
	}

	/// <summary>Returns a position on a smooth curve through all points of the coins' path.</summary>
	static Vector3 GetCurvePoint(Vector3[] path, float t)
	{
		var curvePosition = Math.Clamp(t, 0, 1) * (path.Length - 1);
		var i = Math.Min((int)curvePosition, path.Length - 2);
		Vector3 a = path[Math.Max(i - 1, 0)], b = path[i], c = path[i + 1], d = path[Math.Min(i + 2, path.Length - 1)];
		var s = curvePosition - i;
		return 0.5f * (2 * b + (c - a) * s + (2 * a - 5 * b + 4 * c - d) * s * s + (3 * b - a - 3 * c + d) * s * s * s);
	}

	/// <summary>Counts a number of coins up or down.</summary>
	public IEnumerator ChangeCoinValue(int before, int after, float totalTime, Text? text)
	{
		var difference = Math.Abs(after - before);
		var step = difference <= CountSteps ? 1 : (difference + CountSteps - 1) / CountSteps;
		var steps = Math.Min(difference, CountSteps);
		for (var counted = 0; counted < difference;)
		{
			yield return Wait.Seconds(totalTime / steps);
			counted = Math.Min(counted + step, difference);
			Write(text, before + Math.Sign(after - before) * counted);
		}
		Write(text, after);
	}
}
