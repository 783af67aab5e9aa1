/*
 * Tells how far a career task has got, starting from Prepare, the default.
 */
namespace ZT4.Client;

public enum PveLevelState { Prepare, Runing, Finished }
