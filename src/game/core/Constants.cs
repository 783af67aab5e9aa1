using Engine;

namespace ZT4.Client;

/// <summary>Names, scales and switches that hold for the whole game.</summary>
public static class Constants
{
	/// <summary>Pixels for one of the reference screen of 480 × 320. Swipes are measured with it.</summary>
	public static float CONTENT_SCALE { get; set; } = 2;

	/// <summary>Game units for one scene unit.</summary>
	public const float COORDINATE_SCALE = 100;

	public const float SecondToMs = 1000;

	/// <summary>The stadium that is loaded.</summary>
	public static string ArtSceneName { get; set; } = "Art01";

	public const string LogicSceneName = "Logic";
	public const string BallModelName = "ball";

	/// <summary>Matches run against the local shooting test.</summary>
	public static bool LocalTest { get; set; }

	public static bool TestAutoKickOrKeep { get; set; } = true;

	/// <summary>Shows how a dive is worked out.</summary>
	public static bool DebugMode { get; set; }

	/// <summary>Dives come from touches as a robot would make them.</summary>
	public static bool UseAIMoveMode { get; set; } = true;

	/// <summary>The product's name; also that of its data folder.</summary>
	public static string AppName => Device.ProductName;

	public const string BundleResourcesPath = "Assets/Resources";

	/// <summary>The login server's version state while it is closed.</summary>
	public const int Maintain = -875;
}
