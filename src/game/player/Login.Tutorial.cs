using System.Globalization;
using System.Text;
using Base;
using Zt4Proto;

namespace ZT4.Client;

// How far the player has come in the tutorial and the guides: numbered slots that the server keeps for him.
partial class Login
{
	readonly OrderedDictionary<int, int> tutorialProgress = [];

	/// <summary>The server's record has arrived since the login.</summary>
	public bool GetTutorialInfo { get; private set; }

	public int TryGetTutorialProgress(int slot, int defaultValue) => tutorialProgress.GetValueOrDefault(slot, defaultValue);

	/// <summary>Keeps a slot. Before the server's record has arrived nothing is sent, or a fragment would replace it.</summary>
	public void SaveTutorialProgress(int slot, int value)
	{
		if (tutorialProgress.TryGetValue(slot, out var old) && old == value)
			return;

		tutorialProgress[slot] = value;
		if (GetTutorialInfo)
			SendTutorialProgress();
	}

	/// <summary>Replaces all slots by those of the text.</summary>
	public void DealTutorialMsg(string text)
	{
		tutorialProgress.Clear();
		if (!text.Contains(','))
			return;

		foreach (var piece in text.Split(',', StringSplitOptions.RemoveEmptyEntries))
		{
			if (piece.Split(':') is [var slot, var value, ..] && Number(slot) is { } s && Number(value) is { } v)
				tutorialProgress[s] = v;
			else
				Log.Error($"tutorial progress: \"{piece}\" is not a slot and its value");
		}

		static int? Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
	}

	/// <summary>The server's record wins; what was saved before it came only fills its gaps.</summary>
	void MergeTutorialProgress(string text)
	{
		KeyValuePair<int, int>[] kept = GetTutorialInfo ? [] : [.. tutorialProgress];
		if (text.Contains(':'))
			DealTutorialMsg(text);
		else if (!GetTutorialInfo)
			tutorialProgress.Clear();
		var known = tutorialProgress.Count;
		foreach (var (slot, value) in kept)
			tutorialProgress.TryAdd(slot, value);

		StoreManager.Instance.GetChestStoreGuideConfig();
		GetTutorialInfo = true;
		if (tutorialProgress.Count > known)
			SendTutorialProgress();
		Archive.MoveOldProgress();
	}

	void SendTutorialProgress()
	{
		StringBuilder text = new();
		foreach (var (slot, value) in tutorialProgress)
			text.Append(CultureInfo.InvariantCulture, $"{slot}:{value},");
		Connection.Instance.Send(new TutorialMsg { TutorialInfo = text.ToString() });
	}
}
