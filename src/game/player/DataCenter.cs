using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// What the game knows about the player: both profiles, and the last copy of everything that the server keeps for him.
/// Screens and managers read these fields; some write the ones that describe the match being entered. What belongs to one login stands in
/// <see cref="Login"/>.
/// </summary>
public sealed partial class DataCenter : Singleton<DataCenter>, IGameMessageReceiver
{
	const int StartEnergyLimit = 15;

	/// <summary>What the server tells anew after each login.</summary>
	public Login Login { get; private set; } = new();

	/// <summary>The server's answer to the login.</summary>
	public LoginMsg? MyLoginMsg;

	public string loginType = "Velmora";
	public string thirdLoginId = "";
	public string ADID { get; private set; } = "";

	/// <summary>After the profile has arrived, the same object as my player's profile.</summary>
	public LoadProfileMsg? MyPlayerMsg { get; set; }

	/// <summary>The same object as the opponent's profile.</summary>
	public LoadProfileMsg? OppPlayerMsg;

	/// <summary>0 before the login.</summary>
	public uint MyId => MyLoginMsg?.Id ?? 0;

	public bool male => MyPlayerMsg?.BasicData?.Gender == "male";

	public bool OppIsMale => OppPlayerMsg?.BasicData?.Gender == "male";

	/// <summary>Seconds until the next point of energy.</summary>
	public float countdown => MyPlayerMsg?.BasicData is { } me && me.Energy < myTotalHealthPoint ? me.EnergyRemainTime : 0;

	/// <summary>On which the player logged in, by his own clock.</summary>
	public DayOfWeek dayOfWeek;

	/// <summary>Golden balls left for the reward game.</summary>
	public int ballCount;

	/// <summary>The hub has offered the league's full bonus; once in each run of the game is enough.</summary>
	public bool LeagueBonusOffered;

	/// <summary>Level and matches in it when the coach led him somewhere last: he leads to one place between two matches.</summary>
	public (int Level, int Matches)? LedAfterMatch;

	/// <summary>What the last match won; the hub shows it and clears it.</summary>
	public int LastPoints { get; set; }

	public int LastDiamonds { get; set; }

	public int LastCoins { get; set; }

	public readonly List<string> HeadIconList = [];

	/// <summary>The daily task that was just completed.</summary>
	public string? taskName;

	/// <summary>A lost link puts a new one in its place, so nothing of the last login is left. The profiles stay: my player's and the opponent's figures hold the same objects.</summary>
	public void Disconnect() => (Login, AwaitedBy) = (new(), "");

	/// <summary>Screens report progress here. It is only noted: the server counts it from the match itself.</summary>
	public void RequestCompleteTask(TaskType type, int count) => EventLog.LogEvent("task", type.ToString(), count);
}
