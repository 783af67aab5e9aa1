namespace Server;

/// <summary>Has test advertisements to show. The pictures are the game's own; here it is decided whether there is one.</summary>
sealed class SandboxAds() : SandboxPartner("films")
{
	/// <summary>US dollars that each is said to bring.</summary>
	const double Revenue = 0.01;

	const int Films = 3;

	int shown;

	public override SandboxReply? Handle(string deed, SandboxQuery words) => deed switch
	{
		"start" or "shown" or "closed" => SandboxReply.Json(new { }),
		"load" => SandboxReply.Json(TakeAnswer(), new { film = shown++ % Films + 1, revenue = Revenue }),
		_ => null,
	};
}
