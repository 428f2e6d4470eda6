namespace Kelthorn.Engine;

internal enum RoutinePhase { Frame, EndOfFrame }
