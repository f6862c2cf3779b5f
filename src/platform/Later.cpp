// Steps of the frame that are being written elsewhere; each line goes when its function is there.
namespace Platform {

[[gnu::weak]] void StepTweens() {}

}
