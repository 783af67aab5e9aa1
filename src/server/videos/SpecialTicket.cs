namespace Server;

/// <summary>Kinds of videos that a special ticket replaces.</summary>
enum SpecialTicket { None = -1, Streak, FanLetter, LostMatch, WonMatch, LeagueBonus, LevelReward, Interstitials }
