using System.Globalization;
using Base;

namespace Server;

/// <summary>Manages which player names are allowed and which are taken.</summary>
sealed class Names
{
	readonly World world;
	readonly List<(string Word, bool Whole)> banned = [];

	/// <summary>How long a player must wait between two name changes, in seconds.</summary>
	public int RenameCooldown { get; }

	public long RenameCooldownLeft(Player player) => world.RemainingWait(player.NextRenameAt, RenameCooldown);

	public Names(World world)
	{
		this.world = world;
		RenameCooldown = world.Settings.Int("ChangePlayerDataMSg", "remain_time");
		foreach (var row in world.Catalogues.Tables.Read("words"))
			banned.Add((TextFilter.Skeleton(row.Text("word")), row.Text("place") switch
			{
				"anywhere" => false,
				"whole name" => true,
				var other => throw row.Fault($"place is \"{other}\", not \"anywhere\" or \"whole name\""),
			}));
	}

	/// <summary>Whether a name has only allowed characters and contains no banned words.</summary>
	public bool IsAllowed(string name) => PlayerName.IsValid(name) && IsClean(name);

	/// <summary>
	/// Whether a text contains no banned words, even if some letters were replaced with similar digits or foreign letters.
	/// </summary>
	public bool IsClean(string name)
	{
		var plain = string.Concat(TextFilter.Skeleton(name).Select(c => "013457".IndexOf(c) is >= 0 and var i ? "oieast"[i] : c));
		return !banned.Exists(b => b.Whole ? plain == b.Word : plain.Contains(b.Word));
	}

	public bool IsFree(string name) => Owner(name) == 0;

	/// <summary>Returns the id of the player who has this name or one that looks the same, or 0.</summary>
	public uint Owner(string name) =>
		world.Store.Query("SELECT player FROM name_look WHERE look = $1", r => (uint)r.GetInt64(0), TextFilter.Skeleton(name)) is [var owner]
			? owner
			: 0;

	public void Register(string name, uint player) =>
		world.Store.Change("INSERT INTO name_look (look, player) VALUES ($1, $2)", TextFilter.Skeleton(name), player);

	public void Release(Player player) =>
		world.Store.Change("DELETE FROM name_look WHERE look = $1 AND player = $2", TextFilter.Skeleton(player.Nickname), player.Id);

	/// <summary>Suggests a free name similar to the one that the player wanted.</summary>
	public string Suggest(string wanted)
	{
		var stem = IsAllowed(wanted) ? wanted : "Player";
		for (var digits = 2; ; digits++)
			for (var i = 0; i < 10; i++)
			{
				var tail = world.Random.NextInt64((long)Math.Pow(10, digits)).ToString(CultureInfo.InvariantCulture);
				while (PlayerName.Width(stem) > PlayerName.MaxWidth - tail.Length)
					stem = stem[..^1];
				var name = stem + tail;
				if (IsAllowed(name) && IsFree(name))
					return name;
			}
	}
}
