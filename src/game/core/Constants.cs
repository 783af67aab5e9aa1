using Engine;

namespace ZT4.Client;

/// <summary>Scales, names and debug switches that the whole game uses.</summary>
public static class Constants
{
	/// <summary>Window pixels per pixel of the 480 × 320 reference screen. Swipes are measured with this scale.</summary>
	public static float CONTENT_SCALE { get; set; } = 2;

	/// <summary>How many units of the pitch coordinates make up one metre.</summary>
	public const float COORDINATE_SCALE = 100;

	public const float SecondToMs = 1000;

	/// <summary>The name of the current stadium's scene.</summary>
	public static string ArtSceneName { get; set; } = "Art01";

	public const string LogicSceneName = "Logic";
	public const string BallModelName = "ball";

	/// <summary>Whether the developers' practice range is running instead of a real match.</summary>
	public static bool LocalTest { get; set; }

	public static bool TestAutoKickOrKeep { get; set; } = true;

	/// <summary>Whether the game was started with its developer tools.</summary>
	public static bool DebugMode { get; set; }

	/// <summary>Whether the keeper steps aside or squats to reach near balls. If false, the keeper makes a short jump instead.</summary>
	public static bool UseAIMoveMode { get; set; } = true;

	/// <summary>The name of the game. Its data folder has the same name.</summary>
	public static string AppName => Device.ProductName;

	public const string BundleResourcesPath = "Assets/Resources";

	/// <summary>The version state that the login server sends during maintenance.</summary>
	public const int Maintain = -875;
}
