// Smooth damping: a value follows a moving target like a critically damped spring.
//
//   m_Zoom = SmoothDamp(m_Zoom, wanted, m_ZoomSpeed, 0.2f, Time::Delta());
#pragma once

// The next value. The speed is kept from call to call, 0 at first. The smoothing time is about what the way takes;
// after 3.3 times as long a hundredth of it is left.
float SmoothDamp(float value, float goal, float& speed, float smoothTime, float seconds);
