using System.Globalization;
using System.Text.RegularExpressions;
using Engine;

namespace Tests;

/// <summary>Everything that is visible on a page: texts, images, and which buttons can be clicked.</summary>
sealed partial class PageSnapshot
{
	/// <summary>How much a countdown may differ between two snapshots, in seconds.</summary>
	const int TimeTolerance = 100;

	/// <summary>The badge for new items. It's ignored, because it disappears after the first visit.</summary>
	const string NewBadge = "NewImage";

	readonly record struct Element(string Path, string Content, long Seconds)
	{
		public override string ToString() => $"{Path}: {Content}{(Seconds == 0 ? "" : $" ({Seconds} s)")}";
	}

	readonly List<Element> elements = [];

	public PageSnapshot(Node page) => AddElements(page, page.Name);

	void AddElements(Node node, string path)
	{
		foreach (var component in node.Components.Where(static c => c.Active).Select(Describe).OfType<string>())
		{
			long seconds = 0;
			var content = TimePattern().Replace(component, match =>
			{
				seconds += ParseSeconds(match.Value);
				return "~";
			});
			elements.Add(new(path, content, seconds));
		}
		foreach (var child in node.Children.Where(static c => c.Active && c.Name != NewBadge && c.Get<CanvasGroup>() is null or { Alpha: > 0.05f }))
			AddElements(child, $"{path}/{child.Name}");
	}

	static string? Describe(Component component) => component switch
	{
		Text { DisplayedText: { Length: > 0 } text } => text,
		Image { Sprite: { } sprite, Colour.A: > 0 } image =>
			sprite.Name + (image.Type == ImageType.Filled ? $" {image.FillAmount:0.0}" : "") + (image.Gray > 0 ? " in grey" : ""),
		Button button => button.Interactable ? "can be clicked" : "can't be clicked",
		_ => null,
	};

	[GeneratedRegex(@"\d+(:\d\d)+|(\d+ ?(min|[dhms])(?![a-z]) ?)+")]
	private static partial Regex TimePattern();

	static long ParseSeconds(string time) => time.Contains(':')
		? time.Split(':').Aggregate(0L, static (sum, part) => sum * 60 + long.Parse(part, CultureInfo.InvariantCulture))
		: TimeUnitPattern().Matches(time).Sum(static match =>
			long.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture) * SecondsIn(match.Groups[2].Value[0]));

	static int SecondsIn(char unit) => unit switch { 'd' => 86400, 'h' => 3600, 'm' => 60, _ => 1 };

	[GeneratedRegex(@"(\d+) ?([dhms])")]
	private static partial Regex TimeUnitPattern();

	/// <summary>
	/// Returns the texts, images and buttons that appear in all snapshots of one page, but in no snapshot of the other. This ignores
	/// blinking and rotating content.
	/// </summary>
	public static List<string> Differences(List<PageSnapshot> keptOpen, List<PageSnapshot> reopened) =>
	[
		.. FindMissing(keptOpen, reopened).Select(static p => $"still shows {p}"),
		.. FindMissing(reopened, keptOpen).Select(static p => $"doesn't show {p}"),
	];

	static IEnumerable<Element> FindMissing(List<PageSnapshot> snapshots, List<PageSnapshot> otherSnapshots) =>
		snapshots[0].elements.Where(p => snapshots.TrueForAll(l => l.Contains(p)) && !otherSnapshots.Exists(l => l.Contains(p)));

	bool Contains(Element element) =>
		elements.Exists(p => p.Path == element.Path && p.Content == element.Content
			&& Math.Abs(p.Seconds - element.Seconds) <= TimeTolerance);
}
