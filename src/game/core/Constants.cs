using Engine;

namespace ZT4.Client;

/// <summary>Constants and debug switches that are used throughout the game.</summary>
public static class Constants
{
	/// <summary>The window's size relative to 480 × 320 pixels, the screen size for which swipe distances are defined.</summary>
	public static float CONTENT_SCALE { get; set; } = 2;

	/// <summary>The scale between pitch coordinates, in centimetres, and world coordinates, in metres.</summary>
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

	/// <summary>Whether a robot keeper steps aside or squats to save a ball that is close to them, instead of making a short jump.</summary>
	public static bool UseAIMoveMode { get; set; } = true;

	/// <summary>The name of the game and of its data folder.</summary>
	public static string AppName => Device.ProductName;

	public const string BundleResourcesPath = "Assets/Resources";

	/// <summary>The status that the login server returns during maintenance.</summary>
	public const int Maintain = -875;
}
