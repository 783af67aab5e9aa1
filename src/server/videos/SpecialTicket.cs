namespace Server;

/// <summary>The kinds of videos that a special ticket can replace.</summary>
enum SpecialTicket { None = -1, Streak, FanLetter, LostMatch, WonMatch, LeagueBonus, LevelReward, Interstitials }
