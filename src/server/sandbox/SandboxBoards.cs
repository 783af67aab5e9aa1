namespace Server;

/// <summary>Simulates a service that chooses the images on the advertising boards around the pitch.</summary>
sealed class SandboxBoards() : SandboxPartner("boards")
{
	const int Pictures = 3;

	int shown;

	public override SandboxReply? Handle(string action, SandboxQuery query) => action switch
	{
		"start" or "enter" => SandboxReply.Json(new { }),
		"picture" => SandboxReply.Json(TakeAnswer(), new { picture = shown++ % Pictures + 1 }),
		_ => null,
	};
}
