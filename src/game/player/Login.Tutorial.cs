using System.Globalization;
using System.Text;
using Base;
using Zt4Proto;

namespace ZT4.Client;

// The player's progress in the tutorial. The server stores it as a list of numbered values, here called slots.
partial class Login
{
	readonly OrderedDictionary<int, int> tutorialProgress = [];

	/// <summary>Whether the server has sent the player's tutorial progress since the login.</summary>
	public bool GetTutorialInfo { get; private set; }

	public int TryGetTutorialProgress(int slot, int defaultValue) => tutorialProgress.GetValueOrDefault(slot, defaultValue);

	/// <summary>Saves a value of the player's tutorial progress, and sends it to the server.</summary>
	public void SaveTutorialProgress(int slot, int value)
	{
		if (tutorialProgress.TryGetValue(slot, out var old) && old == value)
			return;

		tutorialProgress[slot] = value;
		if (GetTutorialInfo)
			SendTutorialProgress();
	}

	/// <summary>Replaces the player's tutorial progress.</summary>
	/// <param name="text">The numbers of the tutorial steps and their values, such as "1:5,2:0"</param>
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
				Log.Error($"Invalid tutorial progress: \"{piece}\"");
		}

		static int? Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
	}

	/// <summary>
	/// Loads the player's tutorial progress from the server. If the server has no value for a step, the client's value is kept.
	/// </summary>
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
