/*
 * Translates animation numbers to animator state names: the position in the array is the number.
 * AnimationManager.AnimationIdToName reads it and returns an empty string for a number outside the
 * array. The name it finds is then the key for the animation table and, if that gives no clip, for
 * the animator's own clips. The order therefore has to match the AnimationId values.
 */
namespace ZT4.Client;

/// <summary>The name of the animator state for each <see cref="AnimationId"/>, in the same order.</summary>
static class AnimationNames
{
	/// <summary>
	/// Positions count from 0: 0 is "idle" and 13 is "st_shoot_00". Inserting or removing a name
	/// shifts all later ones, so their numbers would play other animations; adding at the end
	/// leaves them alone. Some names occur twice, such as "st_ready_tired" at 3 and 6, so a name
	/// doesn't identify a single number, and removing the repeat would shift the rest. The table
	/// lookup is case-sensitive and uses the text as it stands, so spellings such as "ajust_power"
	/// and the space in "idle_Shaking shoulders" must match the state names exactly.
	/// </summary>
	public static readonly string[] All =
	[
		"idle", "idle_with_ball", "st_ready", "st_ready_tired", "player_no_medal", "st_shoot_tired",
		"st_ready_tired", "st_waiting_00", "st_waiting_01", "st_waiting_02", "st_waiting_03", "st_waiting_04",
		"st_waiting_05_new", "st_shoot_00", "shoot_power_low", "shoot_power_medium", "shoot_power_high", "st_shoot_timeup",
		"st_shoot_gkside", "st_shoot_gkside_timeup", "st_round_win_00_new", "st_round_win04", "st_round_win_05_new", "st_round_win_06",
		"st_round_win_07", "st_round_win_08", "st_round_win_09", "st_round_win03", "st_female_round_win00", "st_female_round_win01",
		"st_female_round_win02", "st_female_round_win03", "st_female_round_win04", "gk_round_win_02_new", "gk_round_win04", "gk_round_win_05_new",
		"gk_round_win03", "player_round_lose01", "player_round_lose02", "player_round_lose_03", "player_round_lose_04", "gk_ready",
		"gk_save_middle", "gk_save_middle_Low_NB", "gk_save_middle_L_NB", "gk_save_middle_R_NB", "gk_save_middle_NB", "gk_save_middle_WB",
		"gk_takeoff_45", "gk_takeoff_90", "gk_takeoff_135", "gk_flyup_45", "gk_flyup_45_NB", "gk_flyup_45_WB",
		"gk_flydown_45_NB", "gk_flyup_135", "gk_flyup_135_NB", "gk_flyup_135_WB", "gk_flydown_135_NB", "gk_fly_90_NB",
		"gk_fly_90_WB", "gk_landing_45_NB", "gk_landing_below45_NB", "gk_landing_45_WB", "gk_landing_90_NB", "gk_landing_90_WB",
		"gk_landing_135_NB", "gk_landing_over135_NB", "gk_landing_135_WB", "chuidi", "game_win", "game_win_loop",
		"player_walkinto_fight", "player_run_away", "player_showup00", "player_showup01", "player_showup03", "player_showup04",
		"player_showup_challenge00_new", "player_showup_challenge01_new", "cup_over", "player_streak", "trainning", "trainning_succeed",
		"buy_succeed", "shop_turn_around", "boss_challenge", "random_challenge", "walk_into_match", "idlefemale_1",
		"idle_Shaking shoulders", "idlefemale_2", "idlemale_2", "freekick_wall_wait", "freekick_wall_jump", "showup_1",
		"showup_2", "showup_3", "showup_4", "showup_5", "showup_6", "showup_7",
		"gk_move_to_left", "gk_move_to_right", "player_use_drink", "ajust_power", "step_in", "step_back",
		"step_back_long", "step_back_long_inplace", "st_shoot_inplace",
		"st_shoot_inplace2", "shoot_power_low_inplace", "st_shoot_powerMedium_inplace",
		"shoot_power_high_inplace", "st_shoot_timeup_inplace", "shoot_power_level3_inplace",
		"gk_landing_45_NB_getup", "gk_landing_135_NB_getup", "gk_landing_below45_NB_getup",
		"gk_landing_over135_NB_getup", "gk_save_middle_L_NB_getup", "gk_save_middle_R_NB_getup", "run", "hurt", "menu_ball_roll_in",
		"menu_ball_kick_out", "lock", "incite", "tomato_fly", "tomato_crack", "Fly",
		"Hit", "fan_on", "menu_ball_roll_in", "menu_ball_kick_out", "player_returns_walk", "player_returns_run",
		"player_returns_turn around", "tackling", "stopping", "idle_with_ball_new", "Take 001", "chuidi2",
		"fangshoufanying", "shuaidao", "dingdiantiqiuhuidaiji", "paobu_l", "paobu_r", "paobuDshoumen_l",
		"paobuDshoumen_r", "shoumendaopaobu_l", "shoumendaopaobu_r", "win_new_1", "win_new_2", "fail_walk_1",
		"fail_walk_2", "shoot_new2_inplace_loop", "shoot_new2_inplace_shoot", "shoot_new2_inplace_ready",
		"shoot_new1_inplace_loop", "shoot_new1_inplace_shoot", "shoot_new1_inplace_ready",
	];
}
