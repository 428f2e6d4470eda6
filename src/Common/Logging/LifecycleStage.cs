/*
 * Stages passed to LifecycleLog, numbered in order from initialisation to destruction.
 */
namespace Morvek.Common;

public enum LifecycleStage
{
    BeginInit = 0,
    EndInit = 1,
    BeginInteract = 2,
    EndInteract = 3,
    BeginProcess = 4,
    Process = 5,
    EndProcess = 6,
    BeginDestroy = 7,
    EndDestroy = 8,
}
