namespace Server;

/// <summary>The kinds of videos that players can skip with a special ticket.</summary>
enum SpecialTicket { None = -1, Streak, FanLetter, LostMatch, WonMatch, LeagueBonus, LevelReward, Interstitials }
