using Zt4Proto;

namespace ZT4.Client;

/// <summary>Stores what the client knows about the local player and the opponent.</summary>
public sealed partial class DataCenter : Singleton<DataCenter>, IGameMessageReceiver
{
	const int StartEnergyLimit = 15;

	/// <summary>Data that the server sends after each login.</summary>
	public Login Login { get; private set; } = new();

	/// <summary>The server's response to the login.</summary>
	public LoginMsg? MyLoginMsg { get; private set; }

	public void SetLoginMsg(LoginMsg answer)
	{
		if (answer.Id != MyId)
			Login.DiscardResults();
		MyLoginMsg = answer;
	}

	public string loginType { get; private set; } = LoginType.Velmora;

	public string thirdLoginId { get; private set; } = "";

	/// <summary>Selects the type of account for the player's next login.</summary>
	/// <param name="proof">The credentials for an account of an external service</param>
	public void SetLoginType(string type, string proof = "") => (loginType, thirdLoginId) = (type, proof);

	public string ADID { get; private set; } = "";

	/// <summary>The local player's profile.</summary>
	public LoadProfileMsg? MyPlayerMsg { get; private set; }

	public void SetMyProfile(LoadProfileMsg profile) => MyPlayerMsg = profile;

	public LoadProfileMsg? OppPlayerMsg { get; private set; }

	/// <summary>Sets the opponent of the next match.</summary>
	public void SetOpponent(LoadProfileMsg opponent)
	{
		OppPlayerMsg = opponent;
		if (Player.GetOppPlayer() is { } player)
			player.SetProfile(opponent);
	}

	public void ClearOpponent() => OppPlayerMsg = null;

	/// <summary>The local player's id, or 0 before the login.</summary>
	public uint MyId => MyLoginMsg?.Id ?? 0;

	/// <summary>The name and gender that a new player has entered, so that they can be restored after a disconnect.</summary>
	public (string Name, bool Male)? RegistrationDraft { get; private set; }

	public void SaveRegistrationDraft((string Name, bool Male)? draft) => RegistrationDraft = draft;

	public bool male => MyPlayerMsg?.BasicData?.Gender == "male";

	public bool OppIsMale => OppPlayerMsg?.BasicData?.Gender == "male";

	/// <summary>The time until the player gets the next point of energy, in seconds.</summary>
	public float countdown => MyPlayerMsg?.BasicData is { } me && me.Energy < myTotalHealthPoint ? me.EnergyRemainTime : 0;

	/// <summary>The number of golden balls that the player can use in the target game.</summary>
	public int ballCount { get; private set; }

	public void SetBallCount(int left) => ballCount = left;

	/// <summary>Whether the hub has already reminded the player to collect their league reward.</summary>
	public bool LeagueBonusOffered { get; private set; }

	public void MarkLeagueBonusOffered() => LeagueBonusOffered = true;

	/// <summary>Whether news or a hint has interrupted the player since the last match. If so, the hub shows no other news.</summary>
	public bool WasInterrupted { get; private set; }

	public void MarkInterrupted() => WasInterrupted = true;

	/// <summary>The league points that the player won in the last match. Reset to 0 when the hub has shown them.</summary>
	public int LastPoints { get; private set; }

	public int LastDiamonds { get; private set; }

	public int LastCoins { get; private set; }

	public void AddWinnings(int coins, int diamonds, int points) =>
		(LastCoins, LastDiamonds, LastPoints) = (LastCoins + coins, LastDiamonds + diamonds, LastPoints + points);

	public void ClearWinnings() => LastCoins = LastDiamonds = LastPoints = 0;

	public readonly List<string> HeadIconList = [];

	/// <summary>The daily task that was completed last.</summary>
	public string? taskName { get; private set; }

	public void SetCompletedTask(DailyTaskType done) => taskName = done.ToString();

	/// <summary>
	/// Discards the data that the server sent after the last login. Called after a disconnect. Keeps the profiles of the local player and the
	/// opponent, because the current match still needs them.
	/// </summary>
	public void Disconnect() => (Login, InviterName) = (Login.Renew(), "");

	/// <summary>
	/// Logs that the player has made progress in a task. Nothing is sent to the server, because it counts the progress itself.
	/// </summary>
	public void RequestCompleteTask(TaskType type, int count) => EventLog.LogEvent("task", type.ToString(), count);
}
