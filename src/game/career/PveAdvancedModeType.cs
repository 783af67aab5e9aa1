/*
 * Selects the condition that hardens a career task; only Blocked yields obstacles.
 */
namespace ZT4.Client;

public enum PveAdvancedModeType { Blocked, Wind, Goal, GoalRotate }
