using System.Diagnostics;

namespace Magpie.Bench;

/// Times one piece of work over and over: the median tells more than the mean on a busy machine.
sealed class Meter(int times)
{
    readonly double[] taken = new double[times];

    public double Median => taken[times / 2];
    public double Most(double share) => taken[(int)((times - 1) * share)];
    /// Bytes allocated in one turn.
    public double Allocated { get; private set; }

    public static Meter Time(int times, int warm, Action work)
    {
        var meter = new Meter(times);
        for (int i = 0; i < warm; i++) work();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < times; i++)
        {
            long began = Stopwatch.GetTimestamp();
            work();
            meter.taken[i] = Stopwatch.GetElapsedTime(began).TotalMicroseconds;
        }
        meter.Allocated = (double)(GC.GetAllocatedBytesForCurrentThread() - before) / times;
        Array.Sort(meter.taken);
        return meter;
    }
}
