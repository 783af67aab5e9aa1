using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>The chat that all players share.</summary>
sealed class WorldChat(World world)
{
	const int MaxKept = 100, MaxShown = 50;

	public void AddLine(ChatMsg line)
	{
		world.Store.Change("INSERT INTO world_line (data) VALUES ($1)", line.ToByteArray());
		world.Store.Change($"DELETE FROM world_line WHERE id <= (SELECT max(id) FROM world_line) - {MaxKept}");
		world.SendToAll(line);
	}

	/// <summary>Returns the latest messages and open challenges of the world chat.</summary>
	public InitChatMsg History() => new()
	{
		ChatMsgList = { Lines().Where(l => l.ClubId == 0 || world.Clubs.Find(l.ClubId) != null) },
		InviteFightList = { world.Invites.LatestChallenges(0) },
	};

	/// <summary>Returns the latest messages, oldest first.</summary>
	List<ChatMsg> Lines()
	{
		var lines = world.Store.Query($"SELECT data FROM world_line ORDER BY id DESC LIMIT {MaxShown}",
			r => ChatMsg.Parser.ParseFrom(r.GetFieldValue<byte[]>(0)));
		lines.Reverse();
		return lines;
	}

	/// <summary>Returns the players with whom this player has recently chatted in the world chat.</summary>
	public HashSet<uint> ChatPartners(uint player)
	{
		var speakers = Lines().Select(static l => l.UserId).ToHashSet();
		return speakers.Contains(player) ? speakers : [];
	}
}
