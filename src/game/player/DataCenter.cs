using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// What the game knows about the player: both profiles, and the last copy of everything that the server keeps for him.
/// All read it; what changes has a method that says so. What belongs to one login stands in <see cref="Login"/>.
/// </summary>
public sealed partial class DataCenter : Singleton<DataCenter>, IGameMessageReceiver
{
	const int StartEnergyLimit = 15;

	/// <summary>What the server tells anew after each login.</summary>
	public Login Login { get; private set; } = new();

	/// <summary>The server's answer to the login.</summary>
	public LoginMsg? MyLoginMsg { get; private set; }

	public void SetLoginMsg(LoginMsg answer) => MyLoginMsg = answer;

	public string loginType { get; private set; } = LoginType.Velmora;

	public string thirdLoginId { get; private set; } = "";

	/// <summary>The next login goes this way.</summary>
	/// <param name="proof">of an outside account</param>
	public void SetLoginType(string type, string proof = "") => (loginType, thirdLoginId) = (type, proof);

	public string ADID { get; private set; } = "";

	/// <summary>After the profile has arrived, the same object as my player's profile.</summary>
	public LoadProfileMsg? MyPlayerMsg { get; private set; }

	public void SetMyProfile(LoadProfileMsg profile) => MyPlayerMsg = profile;

	/// <summary>The same object as the opponent's profile.</summary>
	public LoadProfileMsg? OppPlayerMsg { get; private set; }

	/// <summary>He is the next opponent, also on the pitch.</summary>
	public void SetOpponent(LoadProfileMsg opponent)
	{
		OppPlayerMsg = opponent;
		if (Player.GetOppPlayer() is { } player)
			player.SetProfile(opponent);
	}

	public void ClearOpponent() => OppPlayerMsg = null;

	/// <summary>0 before the login.</summary>
	public uint MyId => MyLoginMsg?.Id ?? 0;

	/// <summary>What somebody without an account has filled in. A broken link closes its window, and it opens anew.</summary>
	public (string Name, bool Male)? RegistrationDraft { get; private set; }

	public void SaveRegistrationDraft((string Name, bool Male)? begun) => RegistrationDraft = begun;

	public bool male => MyPlayerMsg?.BasicData?.Gender == "male";

	public bool OppIsMale => OppPlayerMsg?.BasicData?.Gender == "male";

	/// <summary>Seconds until the next point of energy.</summary>
	public float countdown => MyPlayerMsg?.BasicData is { } me && me.Energy < myTotalHealthPoint ? me.EnergyRemainTime : 0;

	/// <summary>Golden balls left for the reward game.</summary>
	public int ballCount { get; private set; }

	public void SetBallCount(int left) => ballCount = left;

	/// <summary>The hub has offered the league's full bonus; once in each run of the game is enough.</summary>
	public bool LeagueBonusOffered { get; private set; }

	public void MarkLeagueBonusOffered() => LeagueBonusOffered = true;

	/// <summary>Whether news, a lesson or a new level has interrupted the player since their last match. One interruption is enough.</summary>
	public bool WasInterrupted { get; private set; }

	public void MarkInterrupted() => WasInterrupted = true;

	/// <summary>What the last match won; the hub shows it and clears it.</summary>
	public int LastPoints { get; private set; }

	public int LastDiamonds { get; private set; }

	public int LastCoins { get; private set; }

	public void AddWinnings(int coins, int diamonds, int points) =>
		(LastCoins, LastDiamonds, LastPoints) = (LastCoins + coins, LastDiamonds + diamonds, LastPoints + points);

	public void ClearWinnings() => LastCoins = LastDiamonds = LastPoints = 0;

	public readonly List<string> HeadIconList = [];

	/// <summary>The daily task that was just completed.</summary>
	public string? taskName { get; private set; }

	public void SetCompletedTask(DailyTaskType done) => taskName = done.ToString();

	/// <summary>A lost link puts a new one in its place, so nothing of the last login is left. The profiles stay: my player's and the opponent's figures hold the same objects.</summary>
	public void Disconnect() => (Login, InviterName) = (new(), "");

	/// <summary>Screens report progress here. It is only noted: the server counts it from the match itself.</summary>
	public void RequestCompleteTask(TaskType type, int count) => EventLog.LogEvent("task", type.ToString(), count);
}
