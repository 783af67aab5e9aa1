using Engine;

namespace ZT4.Client;

/// <summary>Shows the emblem of a team that players can bet on. The first word of the team's name determines the emblem.</summary>
static class BettingTeam
{
	static readonly string[] teamNames = ["Amber", "Blue", "Copper", "Iron", "Jade", "Silver", "Scarlet", "Velvet"];

	static readonly string[] colours = ["#FFB52E", "#3FA9F7", "#C2703A", "#5F7688", "#17A177", "#CBD8E2", "#F0443E", "#7030C8"];

	const int BackgroundCount = 6, SymbolCount = 12;

	/// <param name="crest">A node with the images "Ground" and "Sign"</param>
	public static void Show(Node? crest, string name)
	{
		if (crest == null)
			return;
		var i = Math.Max(0, Array.FindIndex(teamNames, teamName => name.StartsWith(teamName, StringComparison.Ordinal)));
		Paint("Ground", $"UI/kit/club-ground-{i % BackgroundCount + 1:00}", Colour.Parse(colours[i]));
		Paint("Sign", $"UI/kit/club-sign-{i * 5 % SymbolCount + 1:00}", Colour.White);

		void Paint(string part, string path, Colour colour)
		{
			if (crest.Get<Image>(part) is not { } image)
				return;
			image.Sprite = ResourceManager.Instance.Load<Sprite>(path);
			image.Colour = colour;
		}
	}
}
