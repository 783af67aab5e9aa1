/*
 * Gives VC_Load.ParseVersionFile a version file and checks the three answers that VC_Load derives
 * from it, and the port in Connection. The versions in the rows are 0 or 1000000000, so the
 * results hold whatever version the game has.
 */
using ZT4.Client;

namespace Tests;

public class VersionTests
{
	/// <summary>The game's own version number is always between 0 and 1000000000.</summary>
	[Theory]
	[InlineData("open", "0", "0", "1", false, false, false)]
	[InlineData("Maintain", "0", "0", "0", true, false, false)]
	[InlineData("open", "1000000000", "1000000000", "0", false, true, false)]
	[InlineData("open", "\"1000000000\"", "\"0\"", "\"1\"", false, false, true)]
	[InlineData("open", "1000000000", "0", "0", false, false, false)]
	public void The_version_file_on_the_server_can_require_or_recommend_an_update(
		string serverStatus, string currentVersion, string minVersion, string forceUpdate,
		bool isInMaintenance, bool isUpdateRequired, bool isUpdateOffered)
	{
		// The values are inserted as raw JSON, so a row can pass a number or, with its own quotes,
		// a string. Both forms must be understood.
		VC_Load.ParseVersionFile($$"""
			{"server": {"url": "127.0.0.1", "port": "7001", "status": "{{serverStatus}}", "notice": ""}, "DownloadUrl": "",
			"CurrentVersion": {{currentVersion}}, "MinVersion": {{minVersion}}, "force_update": {{forceUpdate}}}
			""");

		Assert.Equal((isInMaintenance, isUpdateRequired, isUpdateOffered),
			(VC_Load.IsServerMainta(), VC_Load.ShouldForceUpdate(), VC_Load.ShouldCompatibleUpdateTip()));
		Assert.Equal(7001, Connection.Instance.LoginServerPort);
	}
}
